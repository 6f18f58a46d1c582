import { createContext, useContext } from 'react';

/** What a control inherits from the enclosing field. */
interface FieldContext {
  id?: string;
  describedBy?: string;
  invalid?: boolean;
}

export const FieldContext = createContext<FieldContext>({});

/** The control's own attributes override the field's. */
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
