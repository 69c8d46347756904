import { Ruvex } from './Ruvex';

/** Lets the default handling go on, which it does anyway: a rule names it to say so. */
Ruvex.action('defaultAction', () => {});

/** Neither the later rules nor the default handling happen. */
Ruvex.action('preventAll', (_input, done) => done({ preventDefault: true, stopRules: true }));
