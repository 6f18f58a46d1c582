/*
 * Shows an error as an alert paragraph, or nothing for null.
 */
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';

export const ErrorLine = ({ text }: { text: string | null }) =>
  text && (
    <p className="qp-error" role="alert">
      <PopIcon name="warn" />
      {text}
    </p>
  );
