/** The number with which a stored text begins; `null` when it begins with none. 0 is a number like any other. */
export function leadingWholeNumber(text: string | undefined): number | null {
  const number = Number.parseInt(text ?? '', 10);
  return Number.isNaN(number) ? null : number;
}

export function leadingNumber(text: string | undefined): number | null {
  const number = Number.parseFloat(text ?? '');
  return Number.isNaN(number) ? null : number;
}
