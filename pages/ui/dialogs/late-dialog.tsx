import { type ComponentType, useEffect, useEffectEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import { ModalCloseIcon } from '#pages/icons/action-icons.tsx';
import { type LatePart, latePart } from '../loading/late-part.tsx';
import { LoadFailure } from '../loading/LoadFailure.tsx';
import { CustomModal } from './CustomModal.tsx';
import { DialogClose } from './DialogHeader.tsx';

interface OpenDialog {
  readonly isOpen: boolean;
  readonly close: () => void;
}
type Load<Props> = () => Promise<{ readonly default: ComponentType<Props> }>;

/** A dialog whose code comes with its first opening. */
export const lateDialog = <Props extends OpenDialog>(load: Load<Props>): LatePart<Props> =>
  latePart(load, { Waiting: ComingDialog, Missing: MissingDialog });

/** One that comes by itself: an Escape from before is not meant for it. */
export const lateQuestion = <Props extends OpenDialog>(load: Load<Props>): LatePart<Props> =>
  latePart(load, { Missing: MissingDialog });

/** Escape leaves a dialog that isn't there yet, and nothing else with it. */
function ComingDialog({ close }: OpenDialog) {
  const leave = useEffectEvent(close);
  useEffect(() => {
    const hear = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.isComposing) return;
      event.stopPropagation();
      leave();
    };
    addEventListener('keydown', hear, true);
    return () => removeEventListener('keydown', hear, true);
  }, []);
  return null;
}

function MissingDialog({ isOpen, close, onRetry }: OpenDialog & { readonly onRetry: () => void }) {
  return (
    <CustomModal open={isOpen} label={t('not_loaded')} size="sm" closeOnEscape onCancel={close}>
      <DialogClose onClose={close}>
        <ModalCloseIcon />
      </DialogClose>
      <LoadFailure onRetry={onRetry} />
    </CustomModal>
  );
}
