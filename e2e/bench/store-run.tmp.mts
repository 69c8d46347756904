/*
 * Runs the store benchmark once and prints its timings as a table.
 */
import { benchStore } from '/work/main/e2e/bench/store';

console.table(await benchStore());
