export function DeployPreviewView() {
  return null;
}

export function ProjectInitView() {
  return null;
}

export function EdgeFunctionView() {
  return null;
}

export function EdgeFunctionsDeployView() {
  return null;
}

export function CreateTablesView() {
  return null;
}

export function CreateBucketView() {
  return null;
}

export function MigrationView() {
  return null;
}

export function LogsView() {
  return null;
}
