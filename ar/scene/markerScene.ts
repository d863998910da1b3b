import type { Pose } from './pose'
import {
  CanvasTexture,
  DoubleSide,
  Group,
  Mesh,
  MeshBasicMaterial,
  PerspectiveCamera,
  PlaneGeometry,
  Scene,
  SphereGeometry,
  SRGBColorSpace,
  WebGLRenderer,
} from 'three'
import { turnOf } from './pose'
import { loadingPicture } from './textPicture'

const turnTime = 2000

/** 3D scene above the video that shows a picture on the marker: the summary of an item, or a notice with a rotating ball. */
export function createMarkerScene(canvas: HTMLCanvasElement, summary: HTMLCanvasElement, notice: HTMLCanvasElement) {
  const renderer = new WebGLRenderer({ canvas, alpha: true, antialias: true })
  const camera = new PerspectiveCamera()

  function textureOf(picture: HTMLCanvasElement) {
    const texture = new CanvasTexture(picture)
    texture.colorSpace = SRGBColorSpace
    // Keeps small text readable at an angle.
    texture.anisotropy = renderer.capabilities.getMaxAnisotropy()
    return texture
  }
  const textures = { summary: textureOf(summary), notice: textureOf(notice) }

  const dashboard = new Mesh(new PlaneGeometry(8, 12), new MeshBasicMaterial({ map: textures.summary, transparent: true }))
  const ground = new Mesh(new PlaneGeometry(6, 3.5), new MeshBasicMaterial({ color: '#00546a', side: DoubleSide }))
  const text = new Mesh(new PlaneGeometry(6, 3.5), new MeshBasicMaterial({ map: textures.notice, transparent: true }))
  text.position.z = 0.5
  const ball = new Mesh(new SphereGeometry(0.8, 60, 60), new MeshBasicMaterial({ map: textureOf(loadingPicture()) }))
  ball.position.y = 3
  const idle = new Group().add(ground, text, ball)

  const content = new Group().add(dashboard, idle)
  content.position.x = 0.5
  const marker = new Group().add(content)
  const scene = new Scene().add(marker)

  return {
    fit(width: number, height: number, focalLength: number) {
      renderer.setSize(width, height, false)
      camera.fov = (Math.atan(height / 2 / focalLength) * 360) / Math.PI
      camera.aspect = width / height
      camera.updateProjectionMatrix()
    },
    renew(name: keyof typeof textures) {
      textures[name].needsUpdate = true
    },
    draw(pose: Pose | undefined, zoom: number, hasSummary: boolean) {
      marker.visible = pose !== undefined
      dashboard.visible = hasSummary
      idle.visible = !hasSummary
      if (pose) {
        const { axis, angle } = turnOf(pose)
        marker.quaternion.setFromAxisAngle(axis, angle)
        marker.position.set(pose[3], pose[4], pose[5])
        content.scale.setScalar(zoom)
        ball.rotation.y = ((performance.now() % turnTime) / turnTime) * 2 * Math.PI
      }
      renderer.render(scene, camera)
    },
    end: () => renderer.dispose(),
  }
}
