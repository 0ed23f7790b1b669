import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright'

/** Three hours behind UTC, so that a date in the wrong time zone makes a test fail. */
export const TEST_TIME_ZONE = 'America/Argentina/Buenos_Aires'

/** The headless shell comes first, since it needs much less processor time than a complete browser. */
const PROGRAM_NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome.exe',
]

const UNWANTED_FEATURES = [
  // The address bar's pop-up, which nobody sees, takes more processor time per session than the program's own pages.
  'WebUIOmniboxPopup,WebUIOmniboxAimPopup',
  // With this feature, a complete browser in headless mode does not notify the portal when the pointer is over an
  // embedded page of the assistant.
  'IsolateSandboxedIframes',
  // Chromium uses only the last list on its command line, so repeat the features that Playwright disables.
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

/** Returns the path of a Chromium. If none is found, installs a system package, or else Playwright's own browser. */
export function ensureChromium(): string | undefined {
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
