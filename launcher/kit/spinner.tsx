import './spinner.css';

/** A small turning ring in the text's colour. */
export const Spinner = () => <span className="qp-spin" aria-hidden />;
