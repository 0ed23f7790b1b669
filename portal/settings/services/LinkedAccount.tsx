// The account that is connected for mail or Drive, and the button that connects an account.
import { Button, IconButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { DisconnectIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { connectionTexts } from '#locale/texts/connections.ts'
import { serviceTexts } from '#locale/texts/services.ts'
import { useTexts } from '#locale/translate.ts'

/**
 * `icon` is a component and not an element, so each place that draws it can set its own classes.
 * `busy` comes from the parent, which runs the action.
 */
type Shared = { icon: Icon; busy: boolean }

export function LinkedAccount(
  props: Shared & { email?: string | null; service: string; disconnectLabel: string; onDisconnect: () => void },
) {
  const t = useTexts(connectionTexts)
  // The disconnect button contains only an icon, so its label has to carry the meaning.
  // `props.icon` works as a tag despite its small letter, because JSX treats dotted names as
  // components.
  return (
    <div className="flex items-center gap-2.5">
      <props.icon className="size-4 shrink-0 text-muted" />
      <div className="wrap-anywhere min-w-0 flex-1">
        <p className="font-semibold text-compact">{props.email}</p>
        <p className="flex flex-wrap items-center gap-x-2 text-caption text-muted">
          {props.service} <Pill tone="ok">{t('conn.connected')}</Pill>
        </p>
      </div>
      <IconButton
        label={props.disconnectLabel}
        title={props.disconnectLabel}
        aria-disabled={props.busy}
        onClick={props.onDisconnect}
      >
        <DisconnectIcon />
      </IconButton>
    </div>
  )
}

/** `needsSetup` disables the button and explains who must enable the service first. */
export function ConnectButton(props: Shared & { label: string; needsSetup?: string; onClick: () => void }) {
  const t = useTexts(serviceTexts)
  const { needsSetup } = props
  // Missing setup uses the real `disabled`, which blocks clicks. A running action sets only
  // `aria-disabled`, so the button keeps its focus, and `|| undefined` omits the attribute when
  // idle.
  return (
    <Button
      disabled={Boolean(needsSetup)}
      aria-disabled={props.busy || undefined}
      title={needsSetup}
      onClick={props.onClick}
      className="self-start"
    >
      <props.icon />
      {needsSetup ? `${props.label} · ${t('service.needs_setup')}` : props.label}
    </Button>
  )
}
