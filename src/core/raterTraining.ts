import { QV } from '@/application';
import { Ruvex } from './rules';

/** The address of a page of the study's rater training, by the page's key. */
export function raterTrainingUrl(page: string): string {
  const { fallBackBaseURL, rootDirectory, pages } = QV.StudyDesign.raterTrainingConfig.mivora;
  return `${fallBackBaseURL.replace('{{{ROOT_DIRECTORY}}}', rootDirectory)}/${pages[page]}`;
}

/** The pages are read where they are hosted, so there is nothing to fetch ahead. */
Ruvex.action('getRaterTraining', () => {});
