import { QV } from '@/application';
import { Ruvex } from '@/core/rules';

/** Lets a protocol's name be used like any text key: it shows as itself. */
Ruvex.action('buildProtocolStrings', async () => {
  const { studyProtocol, defaultLanguage, defaultLocale } = QV.StudyDesign;
  const names = Object.values(studyProtocol.protocolList);
  return QV.strings.addLanguageResources({
    namespace: 'STUDY',
    language: defaultLanguage || 'en',
    locale: defaultLocale || 'US',
    resources: Object.fromEntries(names.map((name) => [name, name])),
  });
});
