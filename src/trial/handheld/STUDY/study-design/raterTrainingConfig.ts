import type { StudyDesignFragment } from '@/core/StudyDesign';
import { settings } from '@/settings';

const { baseUrl, bucket, accessKeyId, secretKey } = settings.raterTraining;

/** Filled in for a study that has such training; this one has none. */
const rootDirectory = '{{{ROOT_DIRECTORY}}}';

export default {
  raterTrainingConfig: {
    mivora: {
      useRaterTraining: false,
      fallBackBaseURL: `${baseUrl}${rootDirectory}`,
      rootDirectory,
      awsKey: accessKeyId,
      awsSecretKey: secretKey,
      awsRegion: 'us-east-1',
      awsBucket: bucket,
      pages: { default: 'index.html' },
      zipFile: true,
    },
  },
} satisfies StudyDesignFragment;
