import type { Session } from '../session/videoChatRtc'
import { onScopeDispose, shallowReactive } from 'vue'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { type DrawingCommand, type Point, readCommand, writeCommand } from './commands'

export const drawingColors = ['#3f79d1', '#cf4425', '#56914a', '#d6b14b', '#8c4981', '#242424', '#b0b0b0'] as const

interface Drawing {
  /** Whose camera is drawn on; undefined when drawing is off. */
  on?: 'own' | 'other'
  isLoading: boolean
  color: string
}

/** Lets both users draw on the picture of one of the two cameras. */
export function useDrawing(session: Session, isCaller: boolean) {
  const drawing: Drawing = shallowReactive({ isLoading: false, color: drawingColors[0] })
  // Loaded lazily: its libraries are large, and only the side whose camera is drawn on needs them.
  let service: typeof import('./ARDrawingService') | undefined
  const send = (command: DrawingCommand) => session.sendARdata(writeCommand(command))

  async function start(canvas: HTMLCanvasElement) {
    Object.assign(drawing, { on: 'own', isLoading: true })
    session.stopMediaTrack()
    send({ name: 'loadingAR' })
    try {
      service = await import('./ARDrawingService')
      // The user may have cancelled while it was loading, here and below.
      if (drawing.on !== 'own') return
      choose(drawingColors[0])
      await service.startAR(canvas)
      if (drawing.on !== 'own') return service.pauseAR()
      // Runs twice if the user has stopped and restarted while it was loading.
      if (!drawing.isLoading) return
      drawing.isLoading = false
      session.startAR(canvas)
    } catch (error) {
      console.warn('Augmented reality', error)
      if (drawing.on !== 'own') return
      showToast('warning', t('ar_error'))
      await stop()
    }
  }

  /** Shows the plain camera again. */
  function showPlainCamera() {
    service?.pauseAR()
    return session.stopAR()
  }

  async function stop() {
    if (drawing.on !== 'own') return
    Object.assign(drawing, { on: undefined, isLoading: false })
    await showPlainCamera()
  }

  function choose(color: string) {
    drawing.color = color
    if (drawing.on === 'own') service?.setLocalColor(color)
    else send({ name: 'color', color })
  }

  /** Carries out a command of the other side. */
  async function handleCommand(command: DrawingCommand) {
    switch (command.name) {
      case 'loadingAR': {
        const isOwn = drawing.on === 'own'
        // When both begin at once, the caller's camera is drawn on.
        if (isOwn && isCaller) return
        Object.assign(drawing, { on: 'other', isLoading: true })
        return isOwn ? showPlainCamera() : undefined
      }
      case 'startAR':
        if (drawing.on !== 'other') return
        drawing.isLoading = false
        return choose(drawingColors[1])
      case 'stopAR':
        if (drawing.on === 'other') Object.assign(drawing, { on: undefined, isLoading: false })
        return
      case 'color':
        return service?.setRemoteColor(command.color)
      case 'undo':
        return service?.remoteUndo()
      case 'erase':
        return service?.remoteErase()
      case 'start':
        return service?.startRemoteDrawing(command.point)
      case 'move':
        return service?.moveRemoteDrawing(command.point)
      case 'end':
        return service?.endRemoteDrawing(command.point)
    }
  }
  session.dataCallback = text => {
    const command = readCommand(text)
    if (command) void handleCommand(command)
  }

  onScopeDispose(() => {
    drawing.on = undefined
    service?.stopAR()
  })

  return {
    drawing,
    start,
    stop,
    choose,
    undo: () => (drawing.on === 'own' ? service?.localUndo() : send({ name: 'undo' })),
    erase: () => (drawing.on === 'own' ? service?.localErase() : send({ name: 'erase' })),
    draw: (name: 'start' | 'move' | 'end', point: Point) => {
      if (drawing.on !== 'own') return send({ name, point })
      if (name === 'start') service?.startLocalDrawing(point)
      else if (name === 'move') service?.moveLocalDrawing(point)
      else service?.endLocalDrawing(point)
    },
  }
}
