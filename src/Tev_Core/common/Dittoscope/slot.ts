import { Tev } from '../Tev';

/** Where everybody finds the tool. Until it has started, the slot keeps only the gate's answer. */
Tev.Automation = {};
