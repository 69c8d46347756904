/*
 * Lists the environments that the study can run in, with the addresses and the secret taken from
 * the settings.
 */
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { EnvironmentConfig } from '@/core/transmit/types';
import { settings } from '@/settings';

const { serviceUrls, webServerUrls, serviceUrlFormat, environmentSecret: secret } = settings;

/**
 * One id picks both the service address and the web server address, so an id without a web server
 * entry doesn't compile.
 */
type Service = keyof typeof webServerUrls;

/** An environment of the study's own services, whose browser edition asks for an access token. */
const service = (
  id: Service,
  label: string,
  studyDbName: string,
  studyDir: string,
  options: Partial<EnvironmentConfig> = {},
): EnvironmentConfig => ({
  id,
  label,
  modes: ['provision'],
  url: serviceUrls[id],
  studyDbName,
  publicAccess: false,
  endOfAccess: '2099-12-01T00:00:00.000Z',
  web: { serverUrl: webServerUrls[id], studyDir },
  timeTravel: true,
  secret,
  ...options,
});

/**
 * The local entry is written out because it has no web edition. Production's options are spread
 * last in the helper, so they replace the default modes and switch time travel off.
 */
export default {
  serviceUrlFormat,
  environments: [
    {
      id: 'individual',
      label: 'Local server (localhost : Varonel)',
      modes: ['provision'],
      url: serviceUrls.individual,
      studyDbName: 'Varonel',
      timeTravel: true,
      secret,
    },
    service('dev', 'Dev', 'QJ_52910006_1', 'QJ52910006Dev'),
    service('staging', 'Staging', 'QJ_52910006', 'QJ52910006Staging'),
    service('ust', 'UST', 'QJ_52910006_UST', 'QJ52910006UST'),
    service('production', 'Production', 'QJ_52910006', 'QJ52910006', {
      modes: ['provision', 'depot'],
      timeTravel: false,
    }),
  ],
} satisfies StudyDesignFragment;
