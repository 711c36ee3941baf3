import { LogViewer } from '#pages/account/log-viewer/LogViewer.tsx';
import { ControlTheme } from '#pages/ui/theme/ControlTheme.tsx';

export default function LogViewerPage() {
  return (
    <ControlTheme>
      <LogViewer />
    </ControlTheme>
  );
}
