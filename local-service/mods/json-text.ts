const TOKENS = /"(?:[^"\\]|\\.)*"|[{}[\],:]/g;

/**
 * One member of a JSON object as the text that came in: a signature covers the text, and writing the value anew
 * could change it.
 */
export function memberText(json: string, name: string): string | undefined {
  let depth = 0;
  let key: string | undefined;
  let start = -1;
  for (const { 0: token, index } of json.matchAll(TOKENS)) {
    const ends = depth === 1 && (token === ',' || token === '}');
    if (ends && start >= 0) return json.slice(start, index).trim();
    if (token === '{' || token === '[') depth += 1;
    else if (token === '}' || token === ']') depth -= 1;
    else if (depth === 1 && token === ':' && key === name) start = index + 1;
    else if (depth === 1 && token.startsWith('"') && start < 0) key = JSON.parse(token);
  }
  return undefined;
}
