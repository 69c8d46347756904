/** Registers every language bundle of the app with the string registry. */
import 'virtual:language-bundles';
