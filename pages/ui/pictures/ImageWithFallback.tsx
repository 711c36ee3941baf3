import clsx from 'clsx';
import { useState, type ComponentProps } from 'react';
import { t } from '#pages/base/translate.ts';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import styles from './ImageWithFallback.module.css';

interface ImageWithFallbackProps extends Pick<
  ComponentProps<'img'>,
  'src' | 'alt' | 'className' | 'loading' | 'onError' | 'onLoad'
> {
  readonly containerClassName?: string;
  /** Opens in a new window. Addresses that are not of the web are left out. */
  readonly href?: string;
  /** False removes a failed image instead of saying so. */
  readonly errorVisible?: boolean;
}

/** A picture from outside that may fail to load. */
export function ImageWithFallback(props: ImageWithFallbackProps) {
  const { src, alt = '', href, loading = 'lazy', errorVisible = true } = props;
  const returns = useConnectionReturns();
  const [failed, setFailed] = useState<{ readonly src?: string; readonly returns: number }>();
  const [loadedSrc, setLoadedSrc] = useState<string>();
  const hasFailed = src !== undefined && failed?.src === src;
  // A picture that failed without a network comes by itself when there is one again.
  if (failed && failed.returns !== returns) setFailed(undefined);
  if (hasFailed && !errorVisible) return null;

  // A ground that the caller gives the box only holds the place of the picture.
  const isGroundDone = props.containerClassName !== undefined && src !== undefined && loadedSrc === src;
  const box = (
    <span
      className={props.containerClassName ?? styles.container}
      style={isGroundDone ? { background: 'none' } : undefined}
    >
      <img
        key={returns}
        src={src}
        alt={alt}
        loading={loading}
        hidden={hasFailed}
        className={props.className ?? styles.image}
        onError={(event) => {
          setFailed({ src, returns });
          props.onError?.(event);
        }}
        onLoad={(event) => {
          setFailed(undefined);
          setLoadedSrc(src);
          props.onLoad?.(event);
        }}
      />
      {hasFailed && <span className={clsx('error-text', styles.error)}>{t('pic_load_failed')}</span>}
    </span>
  );
  if (!href || !/^https?:$/.test(URL.parse(href)?.protocol ?? '')) return box;
  return (
    <a href={href} target="_blank" rel="noopener noreferrer">
      {box}
    </a>
  );
}
