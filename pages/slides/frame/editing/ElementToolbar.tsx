import { memo, type KeyboardEvent } from 'react';
import { t, type TextKey } from '#pages/base/translate.ts';
import { DeleteIcon, LinkIcon, UnlinkIcon } from '#pages/icons/action-icons.tsx';
import {
  ElementCopyIcon,
  ElementDragIcon,
  ElementImageFitIcon,
  ElementImageIcon,
} from '#pages/icons/slide-element-icons.tsx';
import { IconButton, type IconButtonProps } from '#pages/ui/buttons/IconButton.tsx';
import { hasWords, isLinkElement } from './element-kinds.ts';
import { askForLink, copy, moveBy, remove, uploadImage } from './element-tools.ts';
import styles from './EditingOverlay.module.css';
import { getImageFit, hasImage, IMAGE_FITS, type ImageFit } from './images.ts';
import type { InteractManager } from './InteractManager.ts';

const FIT_NAMES: Readonly<Record<ImageFit, TextKey>> = {
  fill: 'ppt_element_fill_mode',
  contain: 'ppt_element_contain_mode',
  cover: 'ppt_element_cover_mode',
};

const STEPS: Readonly<Record<string, readonly [x: number, y: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
const LARGE_STEP = 10;

const Tool = (props: IconButtonProps) => <IconButton {...props} tipClassName={styles.hint} />;

interface ElementToolbarProps {
  readonly editing: InteractManager;
  readonly element: Element;
  /** Another one draws the tools anew; while an element only moves they stay as they are. */
  readonly revision: number;
}

/** The tools of the element that is edited. */
export const ElementToolbar = memo(({ editing, element }: ElementToolbarProps) => {
  const isImage = hasImage(element);
  const canHaveLink = isLinkElement(element) || (hasWords(element) && !isImage);
  const moveByKey = (event: KeyboardEvent) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const [x, y] = step;
    const length = event.shiftKey ? LARGE_STEP : 1;
    moveBy(editing, x * length, y * length);
  };
  return (
    // A click leaves the keyboard to whoever types.
    <div role="presentation" className={styles.place} onMouseDown={(event) => event.preventDefault()}>
      <div role="toolbar" aria-label={t('ppt_element_toolbar')} className={styles.toolbar}>
        <span role="presentation" data-gesture="move" className={styles.drag} onKeyDown={moveByKey}>
          <Tool tip={t('ppt_element_drag')} onClick={() => {}}>
            <ElementDragIcon />
          </Tool>
        </span>
        <Tool tip={t('ppt_element_copy')} onClick={() => copy(editing)}>
          <ElementCopyIcon />
        </Tool>
        <Tool tip={t('ppt_element_delete')} onClick={() => remove(editing)}>
          <DeleteIcon size={16} color="currentColor" />
        </Tool>
        {isImage && <ImageTools editing={editing} element={element} />}
        {canHaveLink && (
          <>
            <span className={styles.divider} />
            <Tool tip={t('ppt_element_insert_link')} onClick={() => askForLink(editing)}>
              <LinkIcon size={16} />
            </Tool>
            <Tool tip={t('ppt_element_remove_link')} onClick={() => editing.execute({ type: 'REMOVE_LINK' })}>
              <UnlinkIcon />
            </Tool>
          </>
        )}
      </div>
    </div>
  );
});

function ImageTools({ editing, element }: Pick<ElementToolbarProps, 'editing' | 'element'>) {
  const fit = getImageFit(element);
  const next = IMAGE_FITS[(fit ? IMAGE_FITS.indexOf(fit) + 1 : 0) % IMAGE_FITS.length];
  return (
    <>
      <span className={styles.divider} />
      <Tool tip={t('ppt_element_replace_image')} onClick={() => void uploadImage(editing)}>
        <ElementImageIcon />
      </Tool>
      <Tool
        tip={t(FIT_NAMES[fit ?? 'fill'])}
        onClick={() => editing.execute({ type: 'CHANGE_IMAGE_FIT', value: next })}
      >
        <ElementImageFitIcon />
      </Tool>
    </>
  );
}
