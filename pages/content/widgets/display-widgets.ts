import './widgets.css';

export { GenuiBox } from './GenuiBox.tsx';
export { GenuiCard, GenuiListItem } from './GenuiCard.tsx';
export { GenuiCol, GenuiRow } from './GenuiRow.tsx';
export { GenuiStepCard } from './GenuiStepCard.tsx';
export { GenuiStepCollapse } from './GenuiStepCollapse.tsx';
export { GenuiTabs } from './GenuiTabs.tsx';
export { GenuiDesignSelect, GenuiImage, GenuiTag, GenuiText, GenuiTitle } from './texts-and-pictures.tsx';
