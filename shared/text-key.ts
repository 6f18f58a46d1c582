declare const marked: unique symbol;

/** An English text that is known to be among the keys of the translations. */
export type TextKey = string & { readonly [marked]: true };

/** A literal or a `TextKey`, never a plain `string`: the keys could not be collected from that. */
export type Translatable<K extends string> = string extends K ? never : K;

/** Marks a text that is looked up later, so that it is found among the keys all the same. */
export const textKey = <K extends string>(key: Translatable<K>): TextKey => key as string as TextKey;

export type Params = Record<string, string | number>;

/** Looks a text up by its English wording, and fills in the params. */
export type Translate = <K extends string>(key: Translatable<K>, params?: Params) => string;

export const PLACEHOLDER = /\{(\w+)\}/g;

/** One pass, so that a viewer may be called "{count}" or "$&". */
export const fillParams = (template: string, params: Params = {}): string =>
  template.replace(PLACEHOLDER, (whole, name: string) =>
    Object.hasOwn(params, name) ? String(params[name]) : whole,
  );
