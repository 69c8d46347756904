import Backbone from 'backbone';

/**
 * The view that every other view of the app derives from: screens, dialogs, questions and widgets. Events are
 * bound here alone, so whoever watches or replays them has one place to hook into.
 */
export class View<M extends Backbone.Model = Backbone.Model> extends Backbone.View<M> {
  /** Draws the view. Most views look texts up first and give a promise. */
  override render(): any {
    return this;
  }

  /** Binds the event map anew; what was bound before is dropped first. */
  override delegateEvents(events?: Backbone.EventsHash): this {
    return super.delegateEvents(events) as this;
  }
}
