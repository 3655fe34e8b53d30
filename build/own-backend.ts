/*
 * Runs the backend as a child process, learns its port from what it prints, and returns a small
 * JSON client together with a way to stop it.
 */
import { spawn } from 'node:child_process'
import { createInterface } from 'node:readline'

/** Starts a backend of one's own on a free port; Node reaches it at the returned address. */
export async function startBackend() {
  const child = spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts'], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  const port = await new Promise<number>((resolve, reject) => {
    // The first line printed must be the port and nothing else; any other text would turn into
    // NaN.
    createInterface({ input: child.stdout }).once('line', line => resolve(Number(line)))
    child.once('exit', code => reject(new Error(`The backend ended with ${code} at its start`)))
  })
  const address = `http://127.0.0.1:${port}`
  const ask = async (method: string, path: string, body?: unknown) => {
    const reply = await fetch(address + path, {
      method,
      headers: { 'content-type': 'application/json' },
      body: body === undefined ? undefined : JSON.stringify(body),
    })
    if (!reply.ok) throw new Error(`${method} ${path}: ${reply.status} ${await reply.text()}`)
    return reply.json()
  }
  // `stop` only sends the signal and doesn't wait for the process to end.
  return { port, address, ask, stop: () => void child.kill() }
}
export type OwnBackend = Awaited<ReturnType<typeof startBackend>>
