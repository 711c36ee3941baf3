import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { MobileMenuIcon } from '#pages/icons/narrow-layout-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';

/** In the phone layout the collapsed sidebar has no width, and so no button of its own. */
export function OpenSidebarButton() {
  const dispatch = useAppDispatch();
  const isMobile = useAppSelector(({ global }) => global.isMobile);
  if (!isMobile) return null;
  return (
    <IconButton label={t('open_menu')} onClick={() => dispatch(globalActions.setMenuCollapsed(false))}>
      <MobileMenuIcon />
    </IconButton>
  );
}
