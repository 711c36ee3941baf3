import { SidebarSearchIcon } from '#pages/icons/sidebar-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { SidebarEntry } from './SidebarEntry.tsx';

export function SearchButton({ isCollapsed }: { readonly isCollapsed: boolean }) {
  const isMobile = useAppSelector(({ global }) => global.isMobile);
  const dispatch = useAppDispatch();
  const openSearch = () => {
    openDialog('search');
    if (isMobile) dispatch(globalActions.setMenuCollapsed(true));
  };
  return (
    <SidebarEntry label={t('search_btn')} icon={<SidebarSearchIcon />} isCollapsed={isCollapsed} onClick={openSearch} />
  );
}
