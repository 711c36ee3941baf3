import LogViewer from '#pages/account/LogViewerPage.tsx';
import { ControlTheme } from '#pages/ui/ControlTheme.tsx';

export default function LogViewerPage() {
  return (
    <ControlTheme>
      <LogViewer />
    </ControlTheme>
  );
}
