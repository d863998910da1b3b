/**
 * Tabs of an activity's report with their icons and text keys; `ReportTab` follows from the
 * entries.
 */
export const reportTabs = [
  { tab: 'CHECKLIST', icon: 'fa-tasks', text: 'checklist' },
  { tab: 'QUESTIONS', icon: 'fa-question-circle', text: 'questions' },
  { tab: 'COMPONENTS', icon: 'fa-wrench', text: 'replaced_components' },
  { tab: 'CHAT', icon: 'fa-comment', text: 'chat' },
] as const
export type ReportTab = (typeof reportTabs)[number]['tab']
