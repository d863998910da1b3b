/*
 * Starts the platform on `PORT` or 8080, hands it the `dist` folder if there is one, and prints
 * address and demo accounts.
 */
import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { accounts } from './demo/accounts.ts'
import { startPlatform } from './server.ts'

const program = fileURLToPath(new URL('../dist', import.meta.url))
const { address } = await startPlatform({
  port: Number(process.env.PORT ?? 8080),
  host: process.env.HOST,
  program: existsSync(program) ? program : undefined,
})

console.log(`\n  ${address}\n`)
console.table(accounts)
