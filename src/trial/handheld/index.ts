import { mergeObjects } from '@/core/registry';
import common from '@/Tev_Core/common';
import handheld from '@/Tev_Core/handheld';
import commonStudy from '@/trial/common_study';
import { processTrialAssets } from '@/trial/common_study/processTrialAssets';
import diaries from './diaries';
import study from './STUDY';

/** The whole study for the core. Of what two groups set, the later one's holds. */
export const assets = processTrialAssets(mergeObjects(common, handheld, commonStudy, study, diaries));
