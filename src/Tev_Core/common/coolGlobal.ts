import { COOL } from '@/core/registry';

/** For code that loads no modules. */
Object.assign(globalThis, { COOL });
