/*
 * Gives the stroke logic a Three.js scene to draw in. A stroke is a group of balls at its joints
 * and cylinders between them, so that removing the group removes it whole. Hit tests are left to
 * the function passed in.
 */
import type { Place, Scene, StrokeShape } from './strokes'
import * as THREE from 'three'

const vector = (place: Place) => new THREE.Vector3(...place)
const upwards = new THREE.Vector3(0, 1, 0)

/** Draws strokes as tubes with Three.js. */
export function threeScene(scene: THREE.Scene, camera: THREE.Camera, hitTest: Scene['hitTest']): Scene {
  const light = new THREE.DirectionalLight('#fff', 2)
  light.position.set(1, 4, 2)
  scene.add(light, new THREE.AmbientLight('#fff', 2))

  function addStroke(color: string, radius: number): StrokeShape {
    const group = new THREE.Group()
    scene.add(group)
    const solid = new THREE.MeshPhongMaterial({ color, side: THREE.DoubleSide })
    const thin = new THREE.LineBasicMaterial({ color, linewidth: 4 })
    // Shared by the joints and the tip, which differ only in position.
    const ball = new THREE.SphereGeometry(radius, 16, 16)
    const tip = new THREE.Mesh(ball, solid)
    const line = new THREE.Line(new THREE.BufferGeometry(), thin)
    tip.visible = line.visible = false
    // Its bounding box isn't updated when its ends move.
    line.frustumCulled = false
    group.add(tip, line)

    return {
      addJoint(at) {
        const joint = new THREE.Mesh(ball, solid)
        joint.position.copy(vector(at))
        group.add(joint)
      },
      addSegment(from, to) {
        const way = vector(to).sub(vector(from))
        const tube = new THREE.Mesh(new THREE.CylinderGeometry(radius, radius, way.length(), 16), solid)
        // A cylinder is centred on its origin and stands along the y axis, so it is moved half the
        // way and then turned. `normalize` changes `way` itself, so the length and the middle have
        // to be taken before it.
        tube.position.copy(vector(from)).addScaledVector(way, 0.5)
        tube.quaternion.setFromUnitVectors(upwards, way.normalize())
        group.add(tube)
      },
      stretch(ends) {
        tip.visible = line.visible = ends !== undefined
        if (!ends) return
        tip.position.copy(vector(ends.to))
        line.geometry.setFromPoints([vector(ends.from), vector(ends.to)])
      },
      remove() {
        scene.remove(group)
        // Taking the group out of the scene doesn't free its GPU buffers. The line isn't a `Mesh`,
        // so it is disposed of separately.
        group.traverse(part => part instanceof THREE.Mesh && (part.geometry as THREE.BufferGeometry).dispose())
        line.geometry.dispose()
        solid.dispose()
        thin.dispose()
      },
    }
  }

  return { hitTest, addStroke, viewpoint: () => camera.position.toArray() }
}
