export { TabStripPage as default } from '../tab-strip/TabStripPage.tsx';
