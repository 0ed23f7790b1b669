import { safeWebUrl } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { ArrowUpRightIcon, CreditCardIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { ClientPortalView } from '../records.ts'
import { IconTitle } from './IconTitle.tsx'

const LabeledPaymentDetail = ({ name, value, className = '' }: { name: string; value: string; className?: string }) => (
  <p className="text-card">
    <span className="text-muted">{name}: </span>
    <strong className={`select-all ${className}`}>{value}</strong>
  </p>
)

type Props = Pick<ClientPortalView, 'cbuCobro' | 'aliasCobro' | 'linkPagoUrl'>

export function PaymentMeansCard({ cbuCobro, aliasCobro, linkPagoUrl }: Props) {
  if (!cbuCobro && !aliasCobro && !linkPagoUrl) return null
  const paymentUrl = safeWebUrl(linkPagoUrl)
  return (
    <TitledCard title={<IconTitle icon={CreditCardIcon}>Medios de pago</IconTitle>}>
      <div className="wrap-anywhere flex justify-between gap-3 px-4.5 pb-4.5 max-sm:flex-col sm:items-center">
        <div className="grid min-w-0 gap-1 empty:hidden">
          {cbuCobro && <LabeledPaymentDetail name="CBU" value={cbuCobro} className="font-mono" />}
          {aliasCobro && <LabeledPaymentDetail name="Alias" value={aliasCobro} />}
          {linkPagoUrl && !paymentUrl && <LabeledPaymentDetail name="Link de pago" value={linkPagoUrl} />}
        </div>
        {paymentUrl && (
          <div className="grid shrink-0 gap-1.5 text-center sm:max-w-52">
            <a
              href={paymentUrl}
              target="_blank"
              rel="noreferrer"
              className={buttonVariants({ variant: 'dark', className: 'h-11 rounded-control px-5 text-card' })}
            >
              Pagar online
              <ArrowUpRightIcon />
            </a>
            <PrintOnly text={`Pago online: ${paymentUrl}`} />
          </div>
        )}
      </div>
    </TitledCard>
  )
}
