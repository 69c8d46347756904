/** A timer stands still while the device sleeps, so the clock is looked at this often. */
const LOOK_INTERVAL = 30_000;

/**
 * Acts when the device's clock has reached a time, also after the device has slept or its clock was set. Gives a
 * function that calls it off.
 */
export function callAt(time: number, action: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const look = () => {
    // The raw clock, also while the app's own time is travelled.
    const left = time - Date.now();
    if (left <= 0) action();
    else timer = setTimeout(look, Math.min(left, LOOK_INTERVAL));
  };
  timer = setTimeout(look);
  return () => clearTimeout(timer);
}
