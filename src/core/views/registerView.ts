import { QV } from '@/application';
import { type AnyClass, COOL } from '../registry';

/** Makes a screen available under its class's name to the router and to whoever extends it. */
export function registerView(view: AnyClass): void {
  QV.View[view.name] = view;
  COOL.add(view.name, view);
}
