/*
 * Guides a user through connecting an AI assistant or a code editor to the portal's connector. The
 * connector URL is built once per render from the public origin, then offered for copying and
 * passed on to the editor links. The selected tab decides both the steps and the link: an
 * assistant leads to its settings page, while the `dev` tab shows install links and a command.
 * Once the user says the connection is made, `usePollForNewApp` watches the list of apps, and its
 * state drives the button and the status line below.
 */
import { type ReactNode, useState } from 'react'
import { buildConnectorUrl, CONNECTOR_GUIDE_PATH, createEditorInstallLinks, readAiAppUrls } from '#core/aiConnector.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { publicOrigin } from '#core/safeUrls.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { OpenExternalIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { aiAppsTexts } from '#locale/texts/aiApps.ts'
import { useTexts } from '#locale/translate.ts'
import { CopyField } from '../../parts/CopyField.tsx'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { SubTabs } from '../../parts/SubTabs.tsx'
import { usePollForNewApp } from './usePollForNewApp.ts'

/**
 * Shared by both copy fields, so that their "copied" labels stay for the same 1.8 seconds.
 */
const COPIED_MS = 1800
/**
 * Read once when the module loads, because these URLs come from the build's environment and don't
 * change while the portal runs.
 */
const { claudeSettings, chatgptSettings, cursorAuthority } = readAiAppUrls(import.meta.env)
/**
 * The keys double as tab values and as parts of text keys. An added assistant therefore also needs
 * an entry in `tabs` and its own three step texts.
 */
const SETTINGS_PAGES = {
  claude: { href: claudeSettings, label: 'connectAi.openClaude' },
  chatgpt: { href: chatgptSettings, label: 'connectAi.openChatgpt' },
} as const

type Assistant = keyof typeof SETTINGS_PAGES

/**
 * Opens web links in a new tab. Links to an editor (`vscode:`) stay in this tab, where the browser starts that program.
 */
function ExternalLinkButton({ href, children }: { href: string; children: ReactNode }) {
  // The test for `http` also matches `https`. Any other scheme gets no `target`, so no blank tab
  // is left behind when the browser hands the link to a program.
  return (
    <a
      href={href}
      target={href.startsWith('http') ? '_blank' : undefined}
      rel="noreferrer"
      className={buttonVariants()}
    >
      {children}
      <OpenExternalIcon />
    </a>
  )
}

/**
 * Builds each text key from the assistant and the step: `claude` and 2 give `connectAi.claude_2`.
 * The steps are fixed at three, so an assistant with more or fewer needs a change here.
 */
function AssistantSteps({ assistant }: { assistant: Assistant }) {
  const t = useTexts(aiAppsTexts)
  return (
    <ol className="grid list-decimal gap-2 pl-5 text-compact marker:font-semibold marker:text-muted">
      {([1, 2, 3] as const).map((step) => (
        <li key={step}>{t(`connectAi.${assistant}_${step}`)}</li>
      ))}
    </ol>
  )
}

/**
 * Offers one install link per editor, and a command to copy for Claude Code. With the desktop
 * bridge present, both links lead to the `#dev` part of the guide instead of to
 * `installs[editor]`.
 */
function EditorSteps({ connectorUrl, guideUrl }: { connectorUrl: string; guideUrl: string }) {
  const t = useTexts(aiAppsTexts)
  const installs = createEditorInstallLinks(connectorUrl, cursorAuthority)
  return (
    <>
      <div className="flex flex-wrap gap-2">
        {(['cursor', 'vscode'] as const).map((editor) => (
          // The desktop program opens only web URLs. The guide, which opens in the browser, has the same install links.
          <ExternalLinkButton key={editor} href={desktopBridge() ? `${guideUrl}#dev` : installs[editor]}>
            {t(`connectAi.${editor}`)}
          </ExternalLinkButton>
        ))}
      </div>
      <p className="text-compact">{t('connectAi.claudeCode')}</p>
      <CopyField
        wraps
        text={installs.command}
        label={t('connectAi.copyCmd')}
        copiedLabel={t('connectAi.copied')}
        shownMs={COPIED_MS}
      />
    </>
  )
}

export function ConnectYourAiCard() {
  const t = useTexts(aiAppsTexts)
  // `dev` is not an `Assistant` and has no entry in `SETTINGS_PAGES`, so the render must rule it
  // out before it looks up a page or the assistant steps.
  const [tab, setTab] = useState<Assistant | 'dev'>('claude')
  // The button is only marked with `aria-disabled`, which does not stop clicks. A second click
  // during the wait does nothing because `startPolling` itself returns early.
  const { isPolling, newApp, startPolling } = usePollForNewApp()
  const connectorUrl = buildConnectorUrl(publicOrigin())
  const guideUrl = publicOrigin() + CONNECTOR_GUIDE_PATH
  // `as const` keeps the values as literals, so that `setTab` receives one of the three known tabs
  // and not just a string.
  const tabs = [
    { value: 'claude', label: 'Claude' },
    { value: 'chatgpt', label: 'ChatGPT' },
    { value: 'dev', label: t('connectAi.dev') },
  ] as const

  return (
    <PaneCard mark={<SparklesIcon />} title={t('connectAi.t')} description={t('connectAi.hint')}>
      <CopyField
        text={connectorUrl}
        label={t('connectAi.copy')}
        copiedLabel={t('connectAi.copied')}
        shownMs={COPIED_MS}
      />
      <SubTabs label={t('connectAi.t')} items={tabs} value={tab} onChange={setTab}>
        {tab === 'dev' ? (
          <EditorSteps connectorUrl={connectorUrl} guideUrl={guideUrl} />
        ) : (
          <AssistantSteps assistant={tab} />
        )}
      </SubTabs>
      <div className="flex flex-wrap items-center gap-2">
        {tab !== 'dev' && (
          <ExternalLinkButton href={SETTINGS_PAGES[tab].href}>{t(SETTINGS_PAGES[tab].label)}</ExternalLinkButton>
        )}
        <ActionButton type="button" variant="dark" aria-disabled={isPolling} onClick={startPolling}>
          {t('connectAi.done')}
        </ActionButton>
        <a href={guideUrl} target="_blank" rel="noreferrer" className="touch-target text-accent text-note underline">
          {t('connectAi.guide')}
        </a>
      </div>
      <ActionLine
        busy={isPolling}
        busyLabel={t('connectAi.waiting')}
        notice={newApp && t('connectAi.ok', { name: newApp.nombre })}
      />
    </PaneCard>
  )
}
