import { useLayoutEffect, useRef, useState } from 'react';

/**
 * What is typed stays as it was typed while the field has the focus, whatever its owner makes of it.
 * An owner that empties the field means it: the word was added, the search cleared.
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
