/** The build's environment, or outside the bundler that of the process. */
const environment: Record<string, string | undefined> = import.meta.env ?? globalThis.process?.env ?? {};

const text = (name: string, standard: string): string => environment[`VITE_${name}`] || standard;
const number = (name: string, standard: number): number => Number(text(name, String(standard)));

/** The local back end, which answers under every name that ends so. */
const local = `localhost:${environment.PORT || 3000}`;

/**
 * Every password, code, secret, key and service address of the app. The values here serve development; a
 * deployment sets its own through the environment (see .env.example).
 */
export const settings = {
  /** The service of each environment that a device can be set up against. */
  serviceUrls: {
    individual: text('INDIVIDUAL_URL', `http://${local}`),
    dev: text('DEV_URL', `http://dev.tessivo.${local}`),
    staging: text('STAGING_URL', `http://staging.tessivo.${local}`),
    ust: text('UST_URL', `http://ust.tessivo.${local}`),
    production: text('PRODUCTION_URL', `http://production.tessivo.${local}`),
  },
  /** The web servers of the browser edition. */
  webServerUrls: {
    dev: text('DEV_WEB_URL', `http://dev.${local}`),
    staging: text('STAGING_WEB_URL', `http://staging.${local}`),
    ust: text('UST_WEB_URL', `http://ust.${local}`),
    production: text('PRODUCTION_WEB_URL', `http://production.${local}`),
  },
  /** "{{study}}" stands for a study's name. */
  serviceUrlFormat: text('SERVICE_URL_FORMAT', `http://{{study}}.tessivo.${local}`),
  environmentSecret: text('ENVIRONMENT_SECRET', 'bottle-mint'),

  defaultUserPassword: text('DEFAULT_USER_PASSWORD', 'quon'),
  /** A short lower-case word at the start of each new user's salt. */
  newUserSalt: text('NEW_USER_SALT', 'quon'),
  /** Four digits from which the day's unlock code is computed. */
  unlockCodeSeed: number('UNLOCK_CODE_SEED', 6283),
  /** The same for a study that sets none of its own. */
  defaultUnlockCodeSeed: number('DEFAULT_UNLOCK_CODE_SEED', 1729),

  /** Ten digits that switch a device into trainer mode during set-up. */
  trainerSetupCode: text('TRAINER_SETUP_CODE', '5038271946'),
  /** Four digits: password and security answer of the trainer's site user. */
  trainerSiteUserPassword: text('TRAINER_SITE_USER_PASSWORD', '7395'),
  /** At least four digits, asked for when the record-and-replay tool is switched on. */
  dittoscopeAccessCode: text('DITTOSCOPE_ACCESS_CODE', '3917'),

  /** The cloud storage that holds the rater training. */
  raterTraining: {
    baseUrl: text('RATER_TRAINING_URL', `http://training.${local}/`),
    bucket: text('RATER_TRAINING_BUCKET', 'rater-training'),
    accessKeyId: text('RATER_TRAINING_ACCESS_KEY_ID', 'QZ7HV2NRW5TB8MJ3KXPL'),
    secretKey: text('RATER_TRAINING_SECRET_KEY', 'Hq3/Vb8+Lw2NcT9pXe4KmZ7uRs1GdY6jFo5aWi0C'),
  },
} as const;
