import { Logger } from '@/core/log/Logger';
import { COOL } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { toPair } from '@/core/text';
import { getCollection } from '@/Tev_Core/common/utilities/CollectionModelUtils';
import { isScreenshotMode, isTrainer } from '@/Tev_Core/common/utilities/deviceStatusUtils';

const logger = new Logger('getCountryCode');

/** Asks for the country of the subject's site, which decides the languages on offer. */
async function fetchCountry(): Promise<void> {
  const service = COOL.new('WebService');
  // Only some back ends know countries.
  if (!service.getCountryCode) return;
  const { res } = await service.getkrDom({});
  if (res?.krdom) await service.getCountryCode(res.krdom);
}

/** A slow service may finish later, a person can't wait for it. */
const patience = (): Promise<void> => new Promise((resolve) => setTimeout(resolve, 3000));

/** The sign-in screen waits for the rule, but not for a country that the device knows already. */
async function updateCountry(): Promise<void> {
  const update = fetchCountry();
  if (!localStorage.getItem('Tev_SiteLocale')) return Promise.race([update, patience()]);
  update.catch((error) => logger.warn("The site's country stays as it is", error));
}

/** A trainer has no site: the subject's own language tells the country. */
async function takeCountryFromSubject(): Promise<void> {
  if (!isTrainer()) return;
  const subject = (await getCollection('Users')).findWhere({ role: 'subject' });
  const { locale } = toPair(subject?.get('language') ?? '');
  if (locale) localStorage.setItem('Tev_SiteLocale', locale);
}

export default {
  rules: [
    {
      id: 'getCountryCode',
      trigger: ['TOOLBOX:Transmit', 'NAVIGATE:application/login'],
      salience: 10,
      evaluate: () => !isTrainer() && !isScreenshotMode() && Boolean(localStorage.getItem('krpt')),
      resolve: [{ action: updateCountry }],
      reject: [{ action: takeCountryFromSubject }],
    },
  ],
} satisfies StudyDesignFragment;
