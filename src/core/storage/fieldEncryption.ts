import { xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { bytesToHex, hexToBytes, managedNonce, randomBytes } from '@noble/ciphers/utils.js';
import { lStorage } from './lStorage';

const KEY_ENTRY = 'storageKey';
const KEY_LENGTH = 32;

const seal = managedNonce(xchacha20poly1305);

/** Made at the first start. It is read at each use, since restoring a saved state brings that state's key. */
function deviceKey(): Uint8Array {
  const stored = lStorage.getItem(KEY_ENTRY);
  if (stored) return hexToBytes(stored);
  const key = randomBytes(KEY_LENGTH);
  lStorage.setItem(KEY_ENTRY, bytesToHex(key));
  return key;
}

function toBase64(bytes: Uint8Array): string {
  let characters = '';
  for (const byte of bytes) characters += String.fromCharCode(byte);
  return btoa(characters);
}

const fromBase64 = (text: string): Uint8Array =>
  Uint8Array.from(atob(text), (character) => character.charCodeAt(0));

/** Keeps a field's value as text that only this device's key opens; numbers and lists come back as such. */
export const fieldEncryption = {
  encrypt(value: unknown): string {
    const text = new TextEncoder().encode(JSON.stringify(value));
    return toBase64(seal(deviceKey()).encrypt(text));
  },

  /** Throws when the value was not encrypted with this device's key. */
  decrypt(stored: unknown): unknown {
    if (typeof stored !== 'string') throw new Error('The value is not encrypted');
    return JSON.parse(new TextDecoder().decode(seal(deviceKey()).decrypt(fromBase64(stored))));
  },
};
