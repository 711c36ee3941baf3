export function TodoListView() {
  return null;
}

export function PlanView() {
  return null;
}

export function ResearcherPromptView() {
  return null;
}

export function TaskStepView() {
  return null;
}

export function ReportWriterView() {
  return null;
}

export function ReflectView() {
  return null;
}

export function ThoughtView() {
  return null;
}

export function AgentMessageView() {
  return null;
}

export function CronJobView() {
  return null;
}
