import type { Key } from './keys.ts';
import type { Language } from './language.ts';
import { kindsOf } from './language.ts';
import { brokenRules, readsAsEnglish } from './rules.ts';

const LINE = /^(\w+)(!?) (.*)$/;

/** Lists exactly the kept texts whose values still need it. */
export function tidyKept({ code, terms, values }: Language): void {
  for (const kind of kindsOf(code)) {
    const needed = terms.kept[kind]?.filter((text) =>
      readsAsEnglish(code, text, values[kind].get(text) ?? ''),
    );
    if (needed) terms.kept[kind] = [...new Set(needed)].sort();
  }
}

/**
 * Takes lines of "id value" into the language, and returns the refused ones with the reason. "id! value" also decides
 * that a value is kept as in English.
 */
export function mergeLines(keys: readonly Key[], language: Language, text: string) {
  const byId = new Map(keys.map((key) => [key.id, key]));
  const { terms, values } = language;
  const refused: string[] = [];
  const staged: { key: Key; value: string; before: string | undefined }[] = [];

  for (const line of text.split(/\r?\n/).filter((line) => line.trim())) {
    const [, id = '', isKept, value = ''] = LINE.exec(line) ?? [];
    const key = byId.get(id);
    if (!key) {
      refused.push(`${line}: no key has this id`);
      continue;
    }
    if (isKept) terms.kept[key.kind] = [...(terms.kept[key.kind] ?? []), key.text];
    staged.push({ key, value, before: values[key.kind].get(key.text) });
    values[key.kind].set(key.text, value);
  }

  // Checked only now, so that two entries that must agree can change together.
  const judged = staged.map((entry) => ({ ...entry, faults: brokenRules(entry.key, entry.value, language) }));
  const faulty = judged.filter(({ faults }) => faults.length > 0);
  for (const { key, before } of faulty.toReversed()) {
    if (before === undefined) values[key.kind].delete(key.text);
    else values[key.kind].set(key.text, before);
  }
  refused.push(...faulty.map(({ key, faults }) => `${key.id} "${key.text}": ${faults.join('; ')}`));
  tidyKept(language);
  return { written: staged.length - faulty.length, refused };
}
