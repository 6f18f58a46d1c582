const MASK = '•••••';
const first = (text: string) => [...text][0];

/** Keeps the first character of the name and of the domain, and the domain's ending. */
export function maskEmail(email: string): string {
  const at = email.lastIndexOf('@');
  if (at <= 0) return MASK;
  const domain = email.slice(at + 1);
  const dot = domain.lastIndexOf('.');
  return `${first(email)}${MASK}@${dot > 0 ? first(domain) + MASK + domain.slice(dot) : MASK}`;
}
