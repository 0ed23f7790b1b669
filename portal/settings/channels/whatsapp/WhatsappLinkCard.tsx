/*
 * Shows the card for linking WhatsApp: the state of the shared number, the user's own phone, the
 * operator's controls and the groups. The card calls the hook once and hands the same `link` to
 * its parts, so they share one busy flag, one error and one refetch after each change. Each part
 * decides from `link` what to show, or shows nothing while its data is absent.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { WhatsappNumberState } from '#core/api/channelRecords.ts'
import { safeImageSource, whatsappChatUrl } from '#core/safeUrls.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ArrowPathIcon, ChatBubbleOvalLeftIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { whatsappLinkTexts } from '#locale/texts/whatsappLink.ts'
import { translateIfKnown, useTexts } from '#locale/translate.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { RowButton } from '../../parts/RowButton.tsx'
import { LoadingText } from '../../parts/smallStates.tsx'
import { useWhatsappLink, type WhatsappLink } from './useWhatsappLink.ts'
import { WhatsappGroups } from './WhatsappGroups.tsx'

/**
 * The `Record` type requires a tone for each state, so adding a state to `WhatsappNumberState`
 * fails the type check until it gets one here.
 */
const WHATSAPP_LINK_STATES: Record<WhatsappNumberState, PillTone> = {
  offline: 'neutral',
  connecting: 'accent',
  qr: 'accent',
  connected: 'ok',
  retrying: 'warn',
  relink: 'warn',
}

/**
 * Goes through the cases in order: no response yet, phone linked, no number to write to yet, and
 * finally the invitation to write to the number. Polling in the hook moves the user from one case
 * to the next without a reload.
 */
function MyPhoneLink({ link: { mine, busy, run } }: { link: WhatsappLink }) {
  const t = useTexts(whatsappLinkTexts)
  if (!mine) return null
  if (mine.vinculado) {
    return (
      <div className="flex flex-wrap items-center justify-between gap-2 text-compact">
        <p>
          {t('walink.linked')}
          {mine.mi_telefono && <span className="whitespace-nowrap"> · {mine.mi_telefono}</span>}.
        </p>
        <RowButton aria-disabled={busy} onClick={() => run(apiClient.whatsappRevoke)}>
          {t('walink.unlink')}
        </RowButton>
      </div>
    )
  }
  if (!mine.telefono) return <p className="text-compact text-muted">{t('walink.preparing')}</p>
  // The text is split around its placeholder so that a real link can stand in between. "Write to
  // {number} now" gives "Write to " and " now". Each translation must therefore contain
  // `{number}`, or the link ends up after the whole text.
  const [before, after] = t('walink.write_to').split('{number}')
  return (
    <p className="text-compact">
      {before}
      <a
        href={whatsappChatUrl(mine.telefono)}
        target="_blank"
        rel="noreferrer"
        className="font-semibold text-accent underline"
      >
        +{mine.telefono}
      </a>
      {after}
    </p>
  )
}

/**
 * Rendered only for an operator. Connecting is allowed from `offline` and `relink`, and
 * disconnecting from any state but `offline`, so in `relink` both buttons work.
 */
function SharedNumber({ link: { state, operator, busy, run } }: { link: WhatsappLink }) {
  const t = useTexts(whatsappLinkTexts)
  // Without a usable image there is no code to scan, and the buttons stay beside the text instead
  // of taking a full row.
  const code = safeImageSource(operator?.qr)
  // Takes the request as an uncalled function, so that `run` starts it and can track it. `allowed`
  // is checked again on click, because `aria-disabled` alone doesn't block one.
  const buttonProps = (task: () => Promise<unknown>, allowed: boolean) => ({
    'aria-disabled': busy || !allowed,
    onClick: () => allowed && run(task),
  })
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-3 border-line border-t pt-4">
      <div className="flex-1 basis-72">
        <h4 className="font-semibold text-compact">{t('walink.number')}</h4>
        <p className="text-muted text-note">{t('walink.number_hint')}</p>
      </div>
      {code && <img src={code} alt={t('walink.code')} width={240} height={240} className="rounded-control bg-white" />}
      <div className={`flex gap-2 ${code ? 'w-full' : ''}`}>
        <RowButton {...buttonProps(apiClient.whatsappConnect, state === 'offline' || state === 'relink')}>
          {t('walink.connect')}
        </RowButton>
        <RowButton {...buttonProps(apiClient.whatsappDisconnect, state !== 'offline')}>
          {t('walink.disconnect')}
        </RowButton>
      </div>
    </div>
  )
}

export function WhatsappLinkCard() {
  const t = useTexts(commonTexts, whatsappLinkTexts)
  const link = useWhatsappLink()
  // `state` falls back to `offline` before the first response, so the pill waits for `link.mine`
  // to avoid showing a state that isn't known yet. `retry` exists only if a fetch failed, and the
  // error of a change takes precedence over its message.
  const { state, retry } = link
  return (
    <PaneCard
      mark={<ChatBubbleOvalLeftIcon />}
      title={
        <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
          {t('walink.title')}{' '}
          {link.mine && (
            <Pill tone={WHATSAPP_LINK_STATES[state]}>{translateIfKnown(`walink.state_${state}`) ?? state}</Pill>
          )}
        </span>
      }
      description={t('walink.description')}
    >
      {link.checking && <LoadingText>{t('walink.checking')}</LoadingText>}
      <MyPhoneLink link={link} />
      {link.operator && <SharedNumber link={link} />}
      <WhatsappGroups link={link} />
      <ActionLine error={link.error ?? (retry && t('walink.failed'))} />
      {retry && (
        <RowButton onClick={retry} className="self-start">
          <ArrowPathIcon />
          {t('c.volver_intentar')}
        </RowButton>
      )}
    </PaneCard>
  )
}
