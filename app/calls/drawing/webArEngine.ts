/*
 * Draws augmented reality over the camera's video with an engine whose script is loaded anew at
 * each start. start() waits for the script, registers the pipeline modules and runs the engine.
 * Its promise is settled from inside the 'drawing' module: with a scene in onStart, or with an
 * error in onException. The started instance is kept in `running`, on which pause, resume and stop
 * act; while there is none, they do nothing.
 */
import type { ArEngine } from './ARDrawingService'
import * as THREE from 'three'
import { appConfig } from '@/core/settings'
import { threeScene } from './threeScene'

/** A step in the engine's processing of each video frame. */
interface PipelineModule {
  name: string
  onStart?: (start: { canvas: HTMLCanvasElement; videoWidth: number; videoHeight: number }) => void
  onUpdate?: () => void
  onException?: (error: unknown) => void
}

/** The used part of the API of the engine's script (see the setting `arWallScriptSrc`). */
interface WebAr {
  GlTextureRenderer: { pipelineModule: () => PipelineModule }
  Threejs: { pipelineModule: () => PipelineModule; xrScene: () => { scene: THREE.Scene; camera: THREE.Camera } }
  XrController: {
    pipelineModule: () => PipelineModule
    hitTest: (x: number, y: number, kinds: 'FEATURE_POINT'[]) => { position: { x: number; y: number; z: number } }[]
    updateCameraProjectionMatrix: (view: { origin: THREE.Vector3; facing: THREE.Quaternion }) => void
  }
  addCameraPipelineModules: (modules: PipelineModule[]) => void
  run: (options: { canvas: HTMLCanvasElement }) => void
  pause: () => void
  resume: () => void
  isPaused: () => boolean
  stop: () => void
}

/**
 * The script puts XR8 here, and load() puts THREE here as a plain copy, which can be extended,
 * unlike a module's namespace object.
 */
const page = window as Window & { XR8?: WebAr; THREE?: typeof THREE }
let script: HTMLScriptElement | undefined
/** The running instance. A script that loads late replaces the one in `window`. */
let running: WebAr | undefined

function load(): Promise<WebAr> {
  script?.remove()
  delete page.XR8
  // The engine expects Three.js as a global variable.
  page.THREE = { ...THREE }
  return new Promise((resolve, reject) => {
    // Listens before the script is added, so that the event can't be missed. As load() has deleted
    // the old XR8, the one read here comes from a script that ran afterwards.
    addEventListener('xrloaded', () => resolve(page.XR8!), { once: true })
    script = Object.assign(document.createElement('script'), {
      src: `${appConfig.arWallScriptSrc}?appKey=${appConfig.arWallAppKey}`,
      onerror: () => reject(new Error("The engine for augmented reality can't be loaded")),
    })
    document.head.append(script)
  })
}

export const webArEngine: ArEngine = {
  async start(canvas, onFrame, end) {
    const engine = await load()
    // Loading isn't interrupted by `end`, so an abort during it takes effect here, before the
    // engine gets the canvas.
    end.throwIfAborted()
    running = engine
    return new Promise((resolve, reject) => {
      engine.addCameraPipelineModules([
        engine.GlTextureRenderer.pipelineModule(),
        engine.Threejs.pipelineModule(),
        engine.XrController.pipelineModule(),
        {
          name: 'drawing',
          onStart({ videoWidth, videoHeight }) {
            // Square, because the other side shows it that way.
            canvas.width = canvas.height = Math.min(videoWidth, videoHeight)
            const { scene, camera } = engine.Threejs.xrScene()
            // Has to come before the next call, which passes this position on as the origin.
            camera.position.set(0, 1, 0)
            engine.XrController.updateCameraProjectionMatrix({ origin: camera.position, facing: camera.quaternion })
            resolve(
              threeScene(scene, camera, ([x, y]) => {
                // Without a hit the list is empty, and the result is undefined instead of a point.
                const place = engine.XrController.hitTest(x, y, ['FEATURE_POINT'])[0]?.position
                return place && [place.x, place.y, place.z]
              }),
            )
          },
          onUpdate: onFrame,
          onException(error) {
            console.warn('Augmented reality', error)
            // Without effect once the engine has started.
            reject(new Error('The engine for augmented reality has failed'))
          },
        },
      ])
      engine.run({ canvas })
    })
  },
  pause: () => running?.pause(),
  resume: () => running?.isPaused() && running.resume(),
  stop() {
    running?.stop()
    running = undefined
  },
}
