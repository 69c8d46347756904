import type { AnyClass } from './COOL';

export type Mixin = (Base: any) => AnyClass;

/** `mix(Base).with(a, b)` is b applied to a applied to Base. */
export function mix<T extends AnyClass>(Base: T): { with(...mixins: Mixin[]): any } {
  return {
    with: (...mixins) => mixins.reduce<AnyClass>((Current, mixin) => mixin(Current), Base),
  };
}
