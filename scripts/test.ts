import { spawn } from 'node:child_process'

const env = {
  ...process.env,
  [process.stdout.isTTY ? 'FORCE_COLOR' : 'NO_COLOR']: '1',
  // The users' own: what is near midnight is another day elsewhere.
  TZ: 'Asia/Ho_Chi_Minh',
}

const failed: string[] = []

/** Runs a command. What it prints shows at its end, so that those side by side don't mix, and with `inherit` at once. */
async function passes(name: string, command: string, prints: 'pipe' | 'inherit' = 'pipe'): Promise<boolean> {
  console.log(`… ${name}`)
  const started = performance.now()
  const child = spawn(command, { env, shell: true, stdio: ['ignore', prints, prints] })
  let output = ''
  for (const stream of [child.stdout, child.stderr])
    stream?.setEncoding('utf8').on('data', (text: string) => (output += text))
  const code = await new Promise((resolve) => child.on('close', resolve))
  const seconds = ((performance.now() - started) / 1000).toFixed(1)
  console.log(`\n${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)\n${output.trim()}`.trimEnd())
  if (code !== 0) failed.push(name)
  return code === 0
}

const [built] = await Promise.all([
  passes('Build', 'node scripts/run.mjs build'),
  passes('Types', 'vue-tsc --noEmit && tsc --noEmit -p tsconfig.vite.json'),
  passes('Lint', 'eslint .'),
  passes('Layout', 'prettier --check --log-level warn .'),
  passes('Unit tests', 'vitest run --project unit --reporter dot --silent=passed-only'),
])
if (built) await passes('Browser tests', 'vitest run --project roads --silent=passed-only', 'inherit')
if (failed.length > 0) {
  console.log(`\n✗ ${failed.join(', ')}`)
  process.exitCode = 1
}
