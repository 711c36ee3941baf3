import { t } from '#pages/base/translate.ts';
import { SceneIcon } from '#pages/content/pictures/SceneIcon.tsx';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import styles from './scene.module.css';

/** The scenario that was chosen on the start screen; to remove it brings the others back. */
export function SceneChip() {
  const dispatch = useAppDispatch();
  const scene = useAppSelector(({ global }) => global.selectedChatScene?.tab);
  if (!scene) return null;
  return (
    <span className={styles.chip}>
      <SceneIcon scene={scene} />
      {scene.name}
      <button
        type="button"
        aria-label={t('remove_file', scene.name)}
        className={styles.remove}
        onClick={() => dispatch(globalActions.setSelectedChatScene(undefined))}
      >
        <SmallCloseIcon />
      </button>
    </span>
  );
}
