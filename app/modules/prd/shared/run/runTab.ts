/** One part of what there is to know. */
export interface RunTab {
  name: string
  /** Text key. */
  label: string
  icon: string
  /** What waits there to be seen, as a text key. */
  mark?: { text: string, tone: 'warn' | 'info' }
}
