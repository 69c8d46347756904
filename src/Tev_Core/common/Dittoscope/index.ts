/*
 * The record-and-replay tool for testers. What the app notices of it is gathered here: its configurations for late
 * binding and its dynamic texts. While it runs, `DittoscopeHooks` holds every change that it makes to the app; the
 * extension's toolbox and image widget know it as well. Where the gate stays closed, none of it comes up.
 */
import './slot';

export { automationDynamicText } from './dynamicText';
export { automationLateBinding_Common, automationLateBinding_HH } from './lateBinding';
