import type { KitHost } from '#launcher/kit/kit-host.ts';
import { copyText } from './copy-text.ts';
import { errorFacts, errorLine } from './error-facts.ts';

export const kitHost: KitHost = {
  copyText,
  describeError(error) {
    const facts = errorFacts(error);
    return { line: errorLine(facts), requestId: facts.requestId };
  },
};
