import { spawn } from 'node:child_process'

/** Runs a command and shows its output; exits if it fails. */
export async function run(command: string, args: string[] = [], env: Record<string, string> = {}) {
  const child = spawn(command, args, { stdio: 'inherit', env: { ...process.env, ...env }, shell: process.platform === 'win32' })
  const code = await new Promise<number | null>((resolve, reject) => child.on('error', reject).on('close', resolve))
  if (code !== 0) process.exit(code ?? 1)
}
