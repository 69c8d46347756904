import { QV } from '@/application';

/** Enters a model and its collection under their own names in the tables where everyone looks them up. */
export function register(model: { name: string }, collection: { name: string }): void {
  QV.Model[model.name] = model;
  QV.Collection[collection.name] = collection;
}
