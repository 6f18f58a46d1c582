import { useLayoutEffect, useRef, useState } from 'react';

/**
 * Keeps the typed text while the field has focus, however the parent normalises the value. An empty value from the
 * parent still clears it: the word was added, the search reset.
 */
export function useTypedText(value: string, onChange: (text: string) => void) {
  const [typed, setTyped] = useState<string | null>(null);
  const isOwnChange = useRef(false);

  useLayoutEffect(() => {
    if (value === '' && !isOwnChange.current) setTyped((text) => text && '');
  }, [value]);
  useLayoutEffect(() => {
    isOwnChange.current = false;
  });

  return {
    text: typed ?? value,
    type(text: string) {
      isOwnChange.current = true;
      setTyped(text);
      onChange(text);
    },
    leave: () => setTyped(null),
  };
}
