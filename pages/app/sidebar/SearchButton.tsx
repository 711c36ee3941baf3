import { useEffect } from 'react';
import { SidebarSearchIcon } from '#pages/icons/sidebar-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { DIALOGS } from '../dialogs.tsx';
import { closeMenu } from './close-menu.ts';
import { SidebarEntry } from './SidebarEntry.tsx';

export function SearchButton({ isCollapsed }: { readonly isCollapsed: boolean }) {
  const dispatch = useAppDispatch();
  // People type as soon as they open the search. A busy machine may not rest before that.
  useEffect(() => {
    const request = requestIdleCallback(() => void DIALOGS.search.prefetch(), { timeout: 2000 });
    return () => cancelIdleCallback(request);
  }, []);
  const openSearch = () => {
    openDialog('search');
    dispatch(closeMenu());
  };
  return (
    <SidebarEntry label={t('search_btn')} icon={<SidebarSearchIcon />} isCollapsed={isCollapsed} onClick={openSearch} />
  );
}
