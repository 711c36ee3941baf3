import { urlUtils } from '#pages/base/addresses/url-utils.ts';
import styles from './Avatar.module.css';

interface AvatarProps {
  readonly name?: string;
  readonly iconUrl?: string;
  readonly size?: number;
}

/** The round picture of an expert, or the first letter of its name. The name itself always stands beside it. */
export function Avatar({ name = '', iconUrl, size = 36 }: AvatarProps) {
  const box = { width: size, height: size };
  if (iconUrl) {
    // The storage sends the picture at half its size.
    const smaller = urlUtils.appendQuery({ 'x-oss-process': 'image/resize,p_50/format,webp' }, iconUrl);
    return (
      <span className={styles.avatar} style={box}>
        <img className={styles.picture} src={smaller} alt="" width={size} height={size} />
      </span>
    );
  }
  const [letter = 'E'] = name;
  return (
    <span aria-hidden className={styles.avatar} style={{ ...box, fontSize: size > 32 ? 16 : 14 }}>
      {letter.toUpperCase()}
    </span>
  );
}
