/*
 * Compares the Quasar tags in the Vue templates with the style sheet, which has to name the folder
 * of each used component that has Sass files.
 */
import { globSync, readFileSync } from 'node:fs'
import { basename, dirname } from 'node:path'
import { expect, it } from 'vitest'

const components = new Map(
  globSync('node_modules/quasar/src/components/*/Q*.js').map(file => [basename(file, '.js'), basename(dirname(file))]),
)
/**
 * Turns `-item-section`, the tag without its `q`, into `QItemSection`.
 */
const nameOf = (tag: string) => `Q${tag.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())}`

it('brings the styles of all components that the program uses', () => {
  const tags = new Set(
    globSync('app/**/*.vue').flatMap(file => [...readFileSync(file, 'utf8').matchAll(/<q((?:-\w+)+)/g)].map(([, tag]) => tag!)),
  )
  const folders = new Set([...tags].map(tag => components.get(nameOf(tag))))
  const styled = [...folders].filter(folder => globSync(`node_modules/quasar/src/components/${folder}/*.sass`).length > 0)
  const styles = readFileSync('app/styles/quasar.sass', 'utf8')
  // Fails if the patterns find next to nothing, since an empty list would pass below.
  expect(styled.length).toBeGreaterThan(20)
  expect(styled.filter(folder => !styles.includes(`/components/${folder}/`))).toEqual([])
})
