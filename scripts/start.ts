/*
 * Builds the program, then serves `dist` through the demo platform on the found port and prints
 * the addresses.
 */
import { resolve } from 'node:path'
import { startPlatform } from '../platform/server.ts'
import { findPort, host } from './address.ts'
import { build } from './build.ts'
import { welcome } from './welcome.ts'

const port = await findPort()
console.log('Building the program ...')
await build()
await startPlatform({ port, host, program: resolve('dist'), speed: 1 })
welcome(port)
