export { type AnyClass, COOL } from './COOL';
export { ArrayRef, mergeObjects, ObjectRef } from './mergeObjects';
export { type Mixin, mix } from './mix';
