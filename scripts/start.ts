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

function openInBrowser(url: string) {
  const opener = { win32: 'explorer', darwin: 'open' }[process.platform as string] ?? 'xdg-open'
  const explain = () => console.log('No browser could be started: open the address above.')
  spawn(opener, [url], { stdio: 'ignore', detached: true })
    .on('error', explain)
    // On Windows, `explorer` also reports an error when it has opened the browser.
    .on('exit', (code) => code && opener !== 'explorer' && explain())
    .unref()
}

const port = Number(process.env.PORT ?? 4780)

function explainTakenPort(error: NodeJS.ErrnoException): never {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken, perhaps by an earlier start. End that one, or set PORT to another number.`)
  process.exit(1)
}

if (!flags.hot) await buildIfChanged()
const { open: _, ...demoOptions } = flags
const { origin } = await startDemo({ port, ...demoOptions }).catch(explainTakenPort)
console.log(`BRIVOK AI is ready at ${origin}`)
if (!flags.empty) console.log('Sign in as admin@demo.test with the password demo-brivok.')

if (flags.open && !flags.hot) {
  const obstacle = await runDesktopProgram(origin)
  // The user has quit the program, so the server stops too.
  if (!obstacle) process.exit(0)
  console.log(`${obstacle}, so the portal opens in the browser.`)
}
if (flags.open) openInBrowser(origin)
