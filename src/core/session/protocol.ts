import { QV } from '@/application';
import { CurrentSubject } from './CurrentSubject';

/** The name of the participant's protocol, or of the study's default one while there is no participant. */
export function getCurrentProtocol(): string {
  const { defaultProtocol, protocolList } = QV.StudyDesign.studyProtocol;
  return protocolList[CurrentSubject.subject?.get('custom10')] ?? protocolList[defaultProtocol];
}
