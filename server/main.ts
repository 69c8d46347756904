/*
 * Starts the server and, once it listens, prints the address and the codes needed to try the app.
 * The environment import has to stay first: modules run in the order of import, and later ones may
 * read its variables.
 */
import './environment';
import { unlockCode } from '../src/core/session/digests';
import { settings } from '../src/settings';
import { createServer } from './createServer';
import { firstTry } from './Study';

const port = Number(process.env.PORT ?? 3000);

createServer().listen(port, process.env.HOST ?? '127.0.0.1', () => {
  console.log(`Open http://localhost:${port}

  Set-up code                ${firstTry.setupCode}
  Participant's password     ${firstTry.participantPassword} (she chooses her own after signing in)
  Site user's password       ${firstTry.sitePassword}
  Today's unlock code        ${unlockCode(new Date(), { seedCode: settings.unlockCodeSeed, codeLength: 6 })}

  Trainer mode: set-up code  ${settings.trainerSetupCode}
  What devices have sent:    http://localhost:${port}/received`);
});
