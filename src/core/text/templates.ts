import Backbone from 'backbone';
import _ from 'underscore';
import { QV } from '@/application';
import type { TemplateRecord } from './types';

/** Names that template code may use beside those of its record: the template function's own and the language's. */
const OUTSIDE = new Set(
  '__t __p __j print obj _ QV Tev Math JSON Array Object String Number Boolean Date parseInt parseFloat isNaN undefined'.split(
    ' ',
  ),
);

/** Lets a template name what its record lacks: it then reads as nothing. */
const lenient = (record: object): object =>
  new Proxy({ ...record }, { has: (_target, name) => typeof name === 'string' && !OUTSIDE.has(name) });

type FilledTemplate = (record?: object) => string;

class Template extends Backbone.Model<TemplateRecord> {
  static schema = {};
  private compiled?: FilledTemplate;

  /** A study may register another template under the name at any time. */
  override initialize(): void {
    this.on('change:template', () => {
      this.compiled = undefined;
    });
  }

  fill(record: object): string {
    this.compiled ??= _.template(this.get('template')!);
    return this.compiled(lenient(record)).trim();
  }
}

QV.Model.Template = Template;

/** Markup by name, "Namespace:Name". Values go in as they are: whoever fills in typed text escapes it first. */
class Templates extends Backbone.Collection<Template> {
  static {
    this.prototype.model = Template;
    this.prototype.modelId = ({ namespace, name }) => `${namespace}:${name}`;
  }

  getTemplateFromKey(key: string): FilledTemplate {
    const template = this.get(key);
    if (!template) throw new Error(`No template is registered as "${key}"`);
    return (record = {}) => template.fill(record);
  }

  display(key: string, record?: object): string {
    return this.getTemplateFromKey(key)(record);
  }
}

export const templates = new Templates();

QV.templates = templates;
QV.Resources.Templates = templates;
