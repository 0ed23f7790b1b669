import { joinWithDots } from '#base/text.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { lookUp } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { ExpandableRows } from '../cards/parts/ExpandableRows.tsx'
import { ScreenButton } from '../results/ScreenLinks.tsx'
import { formatVouchersTotal, parseVouchers, REJECTED, type Voucher } from './vouchers.ts'

const STATE_TONES: Record<string, PillTone> = { Emitida: 'ok', [REJECTED]: 'warn' }

function VoucherRow({ voucher, l }: { voucher: Voucher; l: Language }) {
  const t = createCardTranslator(l)
  const { concept, date, cents, currency, state, url, error } = voucher
  const name = voucher.name || MISSING
  if (error) return <CardRow title={name} problems={[error]} />
  return (
    <CardRow
      title={name}
      facts={joinWithDots(concept, t.day(date))}
      figure={formatCents(cents, currency)}
      underFigure={
        state && (
          <Pill tone={lookUp(STATE_TONES, state)} className="h-auto max-w-48 whitespace-normal py-0.5">
            {state}
          </Pill>
        )
      }
    >
      <ScreenButton url={url} label={t('card.open')} about={name} />
    </CardRow>
  )
}

export function ComprobantesCard({ card, l }: CardProps) {
  const t = createCardTranslator(l)
  const vouchers = parseVouchers(card.datos.comprobantes)
  if (!vouchers.length) return null
  const several = vouchers.length > 1
  const amount = several && formatVouchersTotal(vouchers)
  return (
    <CardFrame
      icon={ReceiptIcon}
      title={several ? t('card.vouchers', { n: vouchers.length }) : t('card.voucher')}
      description={amount && t('card.total', { amount })}
    >
      <ExpandableRows rows={vouchers} visibleCount={5}>
        {(shown) => (
          <CardRows>
            {shown.map((voucher, index) => (
              <VoucherRow key={index} voucher={voucher} l={l} />
            ))}
          </CardRows>
        )}
      </ExpandableRows>
    </CardFrame>
  )
}
