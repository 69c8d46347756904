import Backbone from 'backbone';
import { QV } from '@/application';
import type { Schema } from '../schema';

/** A part of the study design as a record: looked up and changed in memory, never stored. */
class DesignRecord extends Backbone.Model<any> {
  static schema: Schema = {};
}

export class Questionnaire extends DesignRecord {}
export class Questionnaires extends Backbone.Collection<Questionnaire> {
  static {
    this.prototype.model = Questionnaire;
  }
}

export class Role extends DesignRecord {
  /** Whether users of this role can be added while the device has no connection. */
  canAddOffline(): boolean {
    return this.get('offlineSync') === true;
  }
}
export class Roles extends Backbone.Collection<Role> {
  static {
    this.prototype.model = Role;
  }
}

export class Schedule extends DesignRecord {}
export class Schedules extends Backbone.Collection<Schedule> {
  static {
    this.prototype.model = Schedule;
  }
}

class Widget extends DesignRecord {}
class AnswerOption extends DesignRecord {}
class Question extends DesignRecord {}
class Screen extends DesignRecord {}
class Visit extends DesignRecord {}
class Indicator extends DesignRecord {}
class SecurityQuestion extends DesignRecord {}
class Environment extends DesignRecord {}
class Branch extends DesignRecord {}

Object.assign(QV.Model, { Questionnaire, Role, Schedule, Widget, AnswerOption, Question, Screen });
Object.assign(QV.Model, { Visit, Indicator, SecurityQuestion, Environment, Branch });
Object.assign(QV.Collection, { Questionnaires, Roles, Schedules });
