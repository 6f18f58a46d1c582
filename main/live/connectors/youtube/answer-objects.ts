/** How far a streamed body has been read. */
export interface AnswerScan {
  /** The pieces of an object that isn't complete yet. */
  begun: string[];
  depth: number;
  inString: boolean;
  escaped: boolean;
}

export const newAnswerScan = (): AnswerScan => ({ begun: [], depth: 0, inString: false, escaped: false });

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // The parser's own words quote what viewers wrote.
    throw new Error('YouTube stream returned a damaged answer');
  }
}

/**
 * The objects that a further piece of the body completes. No character is looked at twice: the first answer can hold
 * thousands of messages. Fails at an object that isn't JSON, after giving those before it.
 */
export function* extractJsonObjects(scan: AnswerScan, piece: string): Generator<unknown> {
  let start = 0;
  for (let index = 0; index < piece.length; index++) {
    const character = piece[index];
    if (scan.escaped) scan.escaped = false;
    else if (scan.inString) {
      if (character === '\\') scan.escaped = true;
      else if (character === '"') scan.inString = false;
    } else if (character === '"') scan.inString = scan.depth > 0;
    else if (character === '{') {
      if (scan.depth === 0) start = index;
      scan.depth += 1;
    } else if (character === '}' && scan.depth > 0) {
      scan.depth -= 1;
      if (scan.depth > 0) continue;
      const text = scan.begun.join('') + piece.slice(start, index + 1);
      scan.begun = [];
      yield parse(text);
    }
  }
  if (scan.depth > 0) scan.begun.push(piece.slice(start));
}
