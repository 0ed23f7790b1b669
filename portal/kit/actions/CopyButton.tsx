import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { AlertCircleIcon, CheckIcon, CopyIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { useCopy } from './useCopy.ts'

type Props = {
  text: string | (() => string | Promise<string>)
  /** "Copiar" by default. */
  label?: string
  /** The tooltip, where it says more than the label. */
  title?: string
  /** "Copiado" by default. */
  copiedLabel?: string
  /** A compact button with its words, in place of the bare icon. */
  showLabel?: boolean
  /** How long it says that it has copied; `Infinity` for good. */
  shownMs?: number
  className?: string
}

export function CopyButton({ text, label, title, copiedLabel, showLabel, shownMs, className }: Props) {
  const t = useTexts(commonTexts)
  const { copy, copied, failed } = useCopy(shownMs)
  const name = label ?? t('c.copiar')
  const words = copied ? (copiedLabel ?? t('c.copiado')) : name
  const idleMark = failed ? <AlertCircleIcon className="text-bad" /> : <CopyIcon />
  const mark = copied ? <CheckIcon className="text-ok" /> : idleMark
  const onClick = () => copy(typeof text === 'function' ? text() : text)

  return (
    <>
      {showLabel ? (
        <ActionButton type="button" title={title} onClick={onClick} className={className}>
          {mark}
          <span>{words}</span>
        </ActionButton>
      ) : (
        <IconButton label={name} title={copied ? words : (title ?? name)} onClick={onClick} className={className}>
          {mark}
        </IconButton>
      )}
      {copied && (
        <span role="status" className="sr-only">
          {words}
        </span>
      )}
      {failed && (
        <span role="alert" className="whitespace-nowrap font-medium text-bad text-caption">
          {t('c.copiar_fallo')}
        </span>
      )}
    </>
  )
}
