// Plain JavaScript without dependencies, because it runs before the project's own Node and packages are installed.
import { spawnSync } from 'node:child_process'
import { statSync } from 'node:fs'

const getModifiedTime = (path) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0

if (getModifiedTime('package-lock.json') > getModifiedTime('node_modules/.package-lock.json')) {
  console.log('Installing dependencies…')
  // `npm ci` would fail on Windows, which cannot delete the Node binary that runs this script.
  const { status } = spawnSync('npm install --no-save --include=dev --loglevel=error', {
    stdio: 'inherit',
    shell: true,
  })
  process.exit(status ?? 1)
}
