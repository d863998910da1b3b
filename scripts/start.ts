import { build } from './build.ts'

console.log('Building the program ...')
await build()
await import('../platform/main.ts')
