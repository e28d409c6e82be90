import { spawn } from 'node:child_process'

/** Runs a command and shows what it printed once it has ended, so that those side by side don't mix. */
async function passes(name: string, command: string): Promise<boolean> {
  const started = performance.now()
  const env = { ...process.env, [process.stdout.isTTY ? 'FORCE_COLOR' : 'NO_COLOR']: '1' }
  const child = spawn(command, { env, shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
  let output = ''
  for (const stream of [child.stdout, child.stderr])
    stream.setEncoding('utf8').on('data', (text: string) => (output += text))
  const code = await new Promise((resolve) => child.on('close', resolve))
  const seconds = ((performance.now() - started) / 1000).toFixed(1)
  console.log(`\n${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)\n${output.trim()}`.trimEnd())
  return code === 0
}

const results = await Promise.all([
  passes('Types', 'vue-tsc --noEmit && tsc --noEmit -p tsconfig.vite.json'),
  passes('Lint', 'eslint .'),
  passes('Layout', 'prettier --check --log-level warn .'),
  passes('Unit tests', 'vitest run --project unit --reporter dot --silent=passed-only'),
  passes('Build', 'node scripts/run.mjs build').then(
    (built) => built && passes('Browser tests', 'vitest run --project roads --silent=passed-only'),
  ),
])
if (results.includes(false)) process.exitCode = 1
