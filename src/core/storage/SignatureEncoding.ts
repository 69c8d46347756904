interface Stroke {
  points: Array<{ x: number; y: number; time: number; pressure: number }>;
}

const POINT = /^(-?\d+(?:\.\d+)?),(-?\d+(?:\.\d+)?)$/;

function decodePoint(text: string): Stroke['points'][number] {
  const match = POINT.exec(text);
  if (!match) throw new Error('The signature is not in the portal form');
  return { x: Number(match[1]), y: Number(match[2]), time: 0, pressure: 0.5 };
}

/** Signatures as text, the way the portal writes them: strokes parted by ";", their points "x,y" by blanks. */
export const SignatureEncoding = {
  decodeOQString(text: string): { data: Stroke[] } {
    const strokes = text.split(';').filter((stroke) => stroke.trim() !== '');
    return { data: strokes.map((stroke) => ({ points: stroke.trim().split(/\s+/).map(decodePoint) })) };
  },
};
