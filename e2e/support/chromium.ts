import { execFileSync, execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright-core';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return folders.flatMap((folder) => NAMES.map((name) => join(folder, name))).find(existsSync);
}

/** The browser named by CHROMIUM, else the one on the PATH, else the browser tool's own download. */
export function findChromium(): string | undefined {
  return process.env.CHROMIUM ?? onPath() ?? [chromium.executablePath()].find(existsSync);
}

/** Brings a browser to a machine that has none. */
export function ensureChromium(): string {
  if (!findChromium()) {
    const isRoot = process.getuid?.() === 0;
    if (isRoot && existsSync('/usr/bin/apt-get')) {
      execSync(
        'apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y chromium fonts-noto-core',
        {
          stdio: 'inherit',
        },
      );
    } else {
      execFileSync('npx', ['playwright-core', 'install', 'chromium'], { stdio: 'inherit' });
    }
  }
  const found = findChromium();
  if (!found) throw new Error('No Chromium was found; name one in the environment variable CHROMIUM');
  return found;
}
