import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright'

/** Three hours behind UTC, where a date computed in the wrong zone shows. */
export const TEST_TIME_ZONE = 'America/Argentina/Buenos_Aires'

/** The shell comes first: without a browser's own windows and services it needs much less processor time. */
const PROGRAM_NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome.exe',
]

const UNWANTED_FEATURES = [
  // The address bar that nobody sees costs more processor time for each session than the program's own pages.
  'WebUIOmniboxPopup,WebUIOmniboxAimPopup',
  // Chromium keeps only the last such list, so what Playwright switches off must be named again.
  'AimEnabled,LensOverlay,MediaRouter,NetworkTimeServiceQuerying,OptimizationHints',
  'HttpsUpgrades,HttpsFirstBalancedModeAutoEnable,ThirdPartyStoragePartitioning,PaintHolding',
  'AvoidUnnecessaryBeforeUnloadCheckSync,AvoidCorsURLLoaderRestartOnRedirect,DestroyProfileOnBrowserClose',
]

function findOnPath(names: string[]): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync)
}

function findChromium(): string | undefined {
  return [process.env.CHROMIUM_PATH, findOnPath(PROGRAM_NAMES), chromium.executablePath()].find(
    (path) => path && existsSync(path),
  )
}

/** Finds a Chromium, or installs one: the system's package where we may, else Playwright's own. */
export function provideChromium(): string | undefined {
  const mayInstallPackages = process.getuid?.() === 0 && findOnPath(['apt-get'])
  const packages = mayInstallPackages ? ['chromium-headless-shell', 'chromium'] : []
  const installers = [
    ...packages.map((name) => `apt-get update -qq && apt-get install -y -qq ${name}`),
    'playwright install chromium',
  ]
  for (const command of installers) {
    if (findChromium()) break
    console.log('Installing Chromium for the tests…')
    spawnSync(command, { shell: true, stdio: ['ignore', 'ignore', 'inherit'] })
  }
  return findChromium()
}

export function chromiumLaunchOptions() {
  return {
    executablePath: findChromium(),
    args: [
      '--disable-gpu',
      '--disable-quic',
      '--disable-background-networking',
      '--disable-component-update',
      `--disable-features=${UNWANTED_FEATURES}`,
    ],
  }
}
