/** Position in the picture, from 0 to 1, from the top left corner. */
export type Point = readonly [x: number, y: number]

/** Messages about drawing between the two sides, sent as texts such as `move:0.25,0.5`. */
export type DrawingCommand =
  /** Sent by the side whose camera is drawn on: the engine is loading, has started, has stopped. */
  | { name: 'loadingAR' | 'startAR' | 'stopAR' }
  /** Sent by the other side. */
  | { name: 'start' | 'move' | 'end'; point: Point }
  | { name: 'color'; color: string }
  | { name: 'undo' | 'erase' }

export function writeCommand(command: DrawingCommand): string {
  if ('point' in command) return `${command.name}:${command.point.join(',')}`
  return 'color' in command ? `${command.name}:${command.color}` : command.name
}

const isFraction = (value: number) => value >= 0 && value <= 1

/** Undefined if the text isn't a valid command. */
export function readCommand(text: string): DrawingCommand | undefined {
  const [, name = '', argument] = /^(\w+)(?::(.*))?$/s.exec(text) ?? []
  switch (name) {
    case 'loadingAR':
    case 'startAR':
    case 'stopAR':
    case 'undo':
    case 'erase':
      return argument === undefined ? { name } : undefined
    case 'color':
      return argument && /^#[\da-f]{6}$/i.test(argument) ? { name, color: argument } : undefined
    case 'start':
    case 'move':
    case 'end': {
      const numbers = argument?.split(',').map(part => (part.trim() ? Number(part) : NaN)) ?? []
      return numbers.length === 2 && numbers.every(isFraction) ? { name, point: [numbers[0]!, numbers[1]!] } : undefined
    }
    default:
      return undefined
  }
}
