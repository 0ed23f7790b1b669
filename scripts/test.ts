import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { join, relative } from 'node:path'
import { ensureChromium } from './chromium.ts'
import { ROOT } from './folders.ts'

const REPORT = '.cache/test-report.json'
const total = { passed: 0, failed: 0, skipped: 0 }
const failures: string[] = []

function runCommand(title: string, command: string): boolean {
  console.log(`\n▶ ${title}`)
  // Several test files run at once, so each takes longer than alone (`tests/support/timeouts.ts`).
  const env = { ...process.env, LONG_TIMEOUTS: 'yes' }
  return spawnSync(command, { cwd: ROOT, shell: true, stdio: 'inherit', env }).status === 0
}

function runCheck(title: string, command: string) {
  if (!runCommand(title, command)) total.failed += 1
}

/** Runs the tests of one project. Do not run two at once, because their browsers would slow each other down. */
function runTests(project: string) {
  const file = join(ROOT, REPORT)
  rmSync(file, { force: true })
  const reporters = `--reporter=default --reporter=json --outputFile.json=${REPORT}`
  const ok = runCommand(`Tests: ${project}`, `vitest run --project ${project} --passWithNoTests ${reporters}`)
  const report = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {}
  total.passed += report.numPassedTests ?? 0
  total.skipped += report.numPendingTests ?? 0
  // If a test file does not load, the run fails although no test has failed.
  total.failed += Math.max(report.numFailedTests ?? 0, ok ? 0 : 1)
  for (const file of report.testResults ?? []) {
    for (const test of file.assertionResults) {
      if (test.status === 'failed') {
        failures.push(
          `✗ ${project} · ${relative(ROOT, file.name)}: ${test.fullName}\n${test.failureMessages.join('\n')}`,
        )
      }
    }
  }
}

runCheck('Lint', 'npm run -s lint')
runCheck('Types', 'tsc')
runTests('logic')
if (ensureChromium()) {
  runTests('browser')
  runTests('e2e')
  runTests('lean')
} else {
  console.error('No Chromium was found or could be installed: install one, or set CHROMIUM_PATH to its program.')
  total.failed += 1
}

// Repeat the failures at the end, in case the log was cut off.
for (const failure of failures) console.log(`\n${failure}`)
console.log(`\n${total.passed} passed, ${total.failed} failed${total.skipped ? `, ${total.skipped} skipped` : ''}`)
process.exit(total.failed ? 1 : 0)
