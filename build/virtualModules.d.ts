/**
 * Lets imports of this module type-check, though no file has its name.
 */
declare module 'virtual:language-bundles';
