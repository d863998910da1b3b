/*
 * Stands in for an augmented reality engine, so that tests can run without a camera. The page's
 * settings are altered to name a script, and the request for that script is answered with the
 * source text of a function, which puts a small engine on the window. Both routes have to be set
 * before the page loads its settings.
 */
import type { Page } from '@playwright/test'
import type * as THREE from 'three'

interface Module {
  onStart?: (start: object) => void
  onUpdate?: () => void
}

/** What the script of the engine leaves in the page: a scene as flat as the picture, a metre wide and high. */
function flatEngine() {
  // Runs in the page from its source text, so it can use nothing from outside its own body. THREE
  // has to be on the window already.
  const page = window as unknown as { THREE: typeof THREE; XR8: object }
  const scene = new page.THREE.Scene()
  const camera = new page.THREE.PerspectiveCamera()
  const size = 320
  let modules: Module[] = []

  function draw(context: CanvasRenderingContext2D) {
    // Modules update first, so the picture shows their latest positions.
    modules.forEach(module => module.onUpdate?.())
    context.fillStyle = '#fff'
    context.fillRect(0, 0, size, size)
    scene.traverse(part => {
      if (!(part instanceof page.THREE.Mesh)) return
      const { x, y } = part.position
      context.fillStyle = `#${(part.material as THREE.MeshPhongMaterial).color.getHexString()}`
      // Positions run from 0 to 1: x = 0.5 gives 160, drawn as a square from 152 to 168.
      context.fillRect(x * size - 8, y * size - 8, 16, 16)
    })
  }

  page.XR8 = {
    GlTextureRenderer: { pipelineModule: () => ({}) },
    Threejs: { pipelineModule: () => ({}), xrScene: () => ({ scene, camera }) },
    XrController: {
      pipelineModule: () => ({}),
      // A hit lies exactly where it was asked for.
      hitTest: (x: number, y: number) => [{ position: { x, y, z: 0 } }],
      updateCameraProjectionMatrix: () => undefined,
    },
    addCameraPipelineModules: (added: Module[]) => (modules = added),
    run({ canvas }: { canvas: HTMLCanvasElement }) {
      modules.forEach(module => module.onStart?.({ canvas, videoWidth: size, videoHeight: size * 2 }))
      setInterval(draw, 100, canvas.getContext('2d'))
    },
    pause: () => undefined,
    resume: () => undefined,
    isPaused: () => false,
    stop: () => undefined,
  }
  // Sent last, because listeners may use XR8 at once.
  dispatchEvent(new Event('xrloaded'))
}

/** Lets a page find an engine for augmented reality where its settings say. */
export async function provideArEngine(page: Page) {
  await page.route('**/settings.json', async route => {
    const response = await route.fetch()
    const settings = (await response.json()) as { serverPath: string }
    await route.fulfill({
      json: { ...settings, ARenabled: true, arWallScriptSrc: `${settings.serverPath}/engine.js`, arWallAppKey: 'key' },
    })
  })
  await page.route('**/engine.js?appKey=key', route =>
    route.fulfill({ contentType: 'text/javascript', body: `(${flatEngine.toString()})()` }),
  )
}
