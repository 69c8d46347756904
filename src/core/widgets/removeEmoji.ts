import { QV } from '@/application';

const EMOJI = /\p{Extended_Pictographic}|\p{Emoji_Modifier}|\p{Regional_Indicator}|[\u200D\uFE0F\u20E3]/gu;

/** Keyboards offer pictures that the back end can't take. */
export const removeEmoji = (text: string): string => text.replace(EMOJI, '');

QV.Utilities.removeEmoji = removeEmoji;
