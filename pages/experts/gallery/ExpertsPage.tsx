import { useEffect, useMemo } from 'react';
import { useSearchParams } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { OpenSidebarButton } from '#pages/conversation/top-bar/OpenSidebarButton.tsx';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions, ExpertTab } from '#pages/core/store/slices/expert-slice.ts';
import { UnderlineTabs } from '#pages/ui/tabs/UnderlineTabs.tsx';
import { CreateExpertButton } from './CreateExpertButton.tsx';
import { ExpertGrid } from './ExpertGrid.tsx';
import styles from './ExpertsPage.module.css';
import { SortMenu } from './SortMenu.tsx';

/** The experts of the community, and those of the user. */
export default function ExpertsPage() {
  const dispatch = useAppDispatch();
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const activeTab = useAppSelector(({ expert }) => expert.activeTab);
  // Until it is known whose page this is, nothing is anybody's own.
  const tab = isLogin ? activeTab : ExpertTab.ExpertStore;
  useAddressedExpert();
  useEffect(() => {
    document.title = t('experts_page_title');
  }, []);

  const tabs = useMemo(() => {
    const community = {
      key: ExpertTab.ExpertStore,
      label: t('experts_tab_store'),
      children: <ExpertGrid tab={ExpertTab.ExpertStore} />,
    };
    const own = {
      key: ExpertTab.MyExperts,
      label: t('experts_tab_my'),
      children: <ExpertGrid tab={ExpertTab.MyExperts} />,
    };
    return isLogin ? [community, own] : [community];
  }, [isLogin]);

  return (
    <div className={styles.page}>
      <header className={styles.bar}>
        <OpenSidebarButton />
        {t('experts_nav_tab')}
      </header>
      <div className={styles.column}>
        <div className={styles.head}>
          <div>
            <h1 className={styles.title}>{t('experts_page_title')}</h1>
            <p className={styles.subtitle}>{t('experts_page_subtitle')}</p>
          </div>
          <CreateExpertButton />
        </div>
        <UnderlineTabs
          items={tabs}
          activeKey={tab}
          onChange={(key) => dispatch(expertActions.setActiveTab(key as ExpertTab))}
          showBorderLine
          tabBarExtraContent={tab === ExpertTab.ExpertStore && <SortMenu />}
        />
      </div>
    </div>
  );
}

/** Links lead to one of the lists, or to one expert. */
function useAddressedExpert(): void {
  const dispatch = useAppDispatch();
  const [search] = useSearchParams();
  const tab = search.get('tab');
  const expertId = Number(search.get('preview_expert_id'));
  useEffect(() => {
    const wanted = Object.values(ExpertTab).find((one) => one === tab);
    if (wanted) dispatch(expertActions.setActiveTab(wanted));
  }, [dispatch, tab]);
  useEffect(() => {
    if (expertId) openDialog('expertDetail', { expertId });
  }, [expertId]);
}
