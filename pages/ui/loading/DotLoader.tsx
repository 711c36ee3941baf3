import './DotLoader.css';

/** Holds the place of what still loads: a page, a panel, the next rows of a list. */
export function DotLoader() {
  return (
    <div className="base-loading">
      <div className="dot dot-a" />
      <div className="dot dot-b" />
      <div className="dot dot-c" />
    </div>
  );
}
