import { createContext, useContext } from 'react';

/** What a control learns from the field around it. */
interface FieldContext {
  id?: string;
  describedBy?: string;
  invalid?: boolean;
}

export const FieldContext = createContext<FieldContext>({});

/** Its own attributes win over those of the field around it. */
export function useFieldAttributes({ id, describedBy, invalid }: FieldContext) {
  const field = useContext(FieldContext);
  const isInvalid = invalid ?? field.invalid;
  return {
    isInvalid,
    attributes: {
      id: id ?? field.id,
      'aria-describedby': describedBy ?? field.describedBy,
      'aria-invalid': isInvalid || undefined,
    },
  };
}
