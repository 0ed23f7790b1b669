import { escapeSendingCells } from '#base/copiedFormulas.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { AlertCircleIcon, CheckIcon, CopyIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { CopiedStatus } from './CopiedStatus.tsx'
import { useCopy } from './useCopy.ts'

type Props = {
  text: string | (() => string | Promise<string>)
  /** "Copiar" by default. */
  label?: string
  /** The tooltip, if it should say more than the label. */
  title?: string
  /** "Copiado" by default. */
  copiedLabel?: string
  /** Shows a compact button with a label instead of only an icon. */
  showLabel?: boolean
  /** How long `copiedLabel` is shown. With `Infinity`, it stays. */
  shownMs?: number
  /** For a small icon beside a value, pass `size-6 [&_svg]:size-3.5`. */
  className?: string
}

export function CopyButton({ text, label, title, copiedLabel, showLabel, shownMs, className }: Props) {
  const t = useTexts(commonTexts)
  const { copy, copied, failed } = useCopy(shownMs)
  const name = label ?? t('c.copiar')
  const visibleLabel = copied ? (copiedLabel ?? t('c.copiado')) : name
  const idleIcon = failed ? <AlertCircleIcon className="text-bad" /> : <CopyIcon />
  const icon = copied ? <CheckIcon className="text-ok" /> : idleIcon
  const onClick = () => copy(typeof text === 'function' ? text() : escapeSendingCells(text))

  return (
    <>
      {showLabel ? (
        <ActionButton type="button" title={title} onClick={onClick} className={className}>
          {icon}
          <span>{visibleLabel}</span>
        </ActionButton>
      ) : (
        <IconButton
          label={name}
          title={copied ? visibleLabel : (title ?? name)}
          onClick={onClick}
          className={className}
        >
          {icon}
        </IconButton>
      )}
      {copied && <CopiedStatus>{visibleLabel}</CopiedStatus>}
      {failed && (
        <span role="alert" className="whitespace-nowrap font-medium text-bad text-caption">
          {t('c.copiar_fallo')}
        </span>
      )}
    </>
  )
}
