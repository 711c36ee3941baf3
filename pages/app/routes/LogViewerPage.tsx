export { default } from '#pages/account/LogViewerPage.tsx';
