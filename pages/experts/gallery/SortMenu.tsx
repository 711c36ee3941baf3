import { ExpertSortType } from '#contract/records/expert-codes.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { DisclosureChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import styles from './ExpertsPage.module.css';

const SORTS = [
  { type: ExpertSortType.ViewCount, label: 'sort_popular' },
  { type: ExpertSortType.CreateTimeDesc, label: 'sort_latest' },
] as const;

/** The order of the community's experts. */
export function SortMenu() {
  const dispatch = useAppDispatch();
  const sortType = useAppSelector(({ expert }) => expert.sortType);
  const current = SORTS.find(({ type }) => type === sortType) ?? SORTS[0];
  const menu = SORTS.map(({ type, label }) => ({
    key: label,
    label: t(label),
    active: type === current.type,
    onClick: () => dispatch(expertActions.setSortType(type)),
  }));
  return (
    <Dropdown menu={menu} placement="bottomRight">
      <button type="button" aria-label={`${t('sort_by')}: ${t(current.label)}`} className={styles.sort}>
        {t(current.label)}
        <DisclosureChevronIcon />
      </button>
    </Dropdown>
  );
}
