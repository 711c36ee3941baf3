import styles from './LoadingSpinnerImage.module.css';

const ARC = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10" fill="none" stroke="#8A8A8A" stroke-width="1.4" stroke-linecap="round"><path d="M5 1a4 4 0 1 1-4 4"/></svg>',
)}`;

export const LoadingSpinnerImage = () => (
  // oxlint-disable-next-line jsx-a11y/img-redundant-alt -- the name tells what loads: an image
  <img className={styles.spinner} src={ARC} width={10} height={10} alt="loading image" draggable={false} />
);
