import type { HubRecord, SensorRecord } from '../records.ts'

/** From the least to the most severe. */
export const logLevels = ['TRACE', 'DEBUG', 'INFO', 'WARN', 'ERROR']

/** The maximum number of lines in a log. */
const length = 2000

/** The log messages of a simulated hub: each appears once in so many steps, and the first one that fits is written. */
const messages: [every: number, level: string, textOf: (sensor: string, step: number) => string][] = [
  [89, 'ERROR', sensor => `${sensor} does not answer, trying again`],
  [31, 'WARN', sensor => `${sensor} gets little light, its lens may be dirty`],
  [12, 'INFO', sensor => `${sensor}: sample sent`],
  [5, 'DEBUG', (_, step) => `Memory ${30 + (step % 17)} %, signal -${55 + (step % 9)} dBm`],
  [1, 'TRACE', (sensor, step) => `${sensor} has counted ${step} pieces`],
]

export function writeLog(hub: HubRecord, creationTime: number, level: string, text: string) {
  if (!hub.activeLog || logLevels.indexOf(level) < logLevels.indexOf(hub.logLevel)) return
  hub.log.push({ creationTime, level, text })
  if (hub.log.length > length) hub.log.shift()
}

export function logNextStep(hub: HubRecord, sensors: SensorRecord[], time: number) {
  const step = ++hub.steps
  const sensor = sensors[step % sensors.length]
  if (!sensor) return
  const [, level, textOf] = messages.find(([every]) => step % every === 0)!
  writeLog(hub, time, level, textOf(sensor.name, step))
}
