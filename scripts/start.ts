import { spawn } from 'node:child_process'
import { parseArgs } from 'node:util'
import { startDemo } from '#demo/server.ts'
import { buildIfChanged } from './build.ts'
import { runDesktopProgram } from './electron.ts'

const { values: flags } = parseArgs({
  options: {
    open: { type: 'boolean' },
    hot: { type: 'boolean' },
    empty: { type: 'boolean' },
    large: { type: 'boolean' },
    today: { type: 'string' },
  },
})

function openInBrowser(address: string) {
  const opener = { win32: 'explorer', darwin: 'open' }[process.platform as string] ?? 'xdg-open'
  spawn(opener, [address], { stdio: 'ignore', detached: true })
    .on('error', () => console.log('No browser could be started: open the address above.'))
    .unref()
}

if (!flags.hot) await buildIfChanged()
const { origin } = await startDemo({
  port: Number(process.env.PORT ?? 4780),
  hot: flags.hot,
  empty: flags.empty,
  large: flags.large,
  today: flags.today,
})
console.log(`BRIVOK AI is ready at ${origin}`)
if (!flags.empty) console.log('Sign in as admin@demo.test with the password demo-brivok.')

if (flags.open && !flags.hot) {
  const obstacle = await runDesktopProgram(origin)
  // The user has quit the program, and its server goes with it.
  if (!obstacle) process.exit(0)
  console.log(`${obstacle}, so the portal opens in the browser.`)
}
if (flags.open) openInBrowser(origin)
