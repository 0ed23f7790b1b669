// Runs every `tests/bench/*.bench.ts`, or those whose name contains the first argument. A benchmark only prints figures
// and never fails.
import { readdirSync } from 'node:fs'
import { buildIfChanged } from './build.ts'
import { ensureChromium } from './chromium.ts'

const BENCHES = new URL('../tests/bench/', import.meta.url)
const wanted = process.argv[2] ?? ''
// A slow step must be measured, not fail.
process.env.LONG_TIMEOUTS = 'yes'

ensureChromium()
await buildIfChanged()
for (const file of readdirSync(BENCHES).filter((name) => name.endsWith('.bench.ts') && name.includes(wanted))) {
  console.log(`\n${file.replace('.bench.ts', '')}`)
  await import(new URL(file, BENCHES).href)
}
