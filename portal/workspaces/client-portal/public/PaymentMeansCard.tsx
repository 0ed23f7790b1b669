import { safeWebUrl } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { ArrowUpRightIcon, CreditCardIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { ClientPortalView } from '../records.ts'
import { IconTitle } from './IconTitle.tsx'

/** A bank account with a copy button, so that nobody has to type 22 digits into the bank's app. */
function CopyableDetail({ name, value, className }: { name: string; value: string; className?: string }) {
  return (
    <div className="flex min-h-9 flex-wrap items-center gap-x-2">
      <p className="min-w-0 text-card max-sm:grow max-sm:basis-48">
        <span className="text-muted">{name}: </span>
        <strong className={className}>{value}</strong>
      </p>
      <CopyButton text={value} label={`Copiar ${name}`} copiedLabel="Copiado" />
    </div>
  )
}

type Props = Pick<ClientPortalView, 'empresaNombre' | 'cbuCobro' | 'aliasCobro' | 'linkPagoUrl'>

export function PaymentMeansCard({ empresaNombre, cbuCobro, aliasCobro, linkPagoUrl }: Props) {
  if (!cbuCobro && !aliasCobro && !linkPagoUrl) return null
  const paymentUrl = safeWebUrl(linkPagoUrl)
  return (
    <TitledCard title={<IconTitle icon={CreditCardIcon}>Medios de pago</IconTitle>}>
      <div className="wrap-anywhere flex justify-between gap-3 px-4.5 pb-4.5 max-sm:flex-col sm:items-center">
        <div className="grid min-w-0 gap-1 empty:hidden">
          {cbuCobro && <CopyableDetail name="CBU" value={cbuCobro} className="font-mono" />}
          {aliasCobro && <CopyableDetail name="Alias" value={aliasCobro} />}
          {linkPagoUrl && !paymentUrl && <CopyableDetail name="Link de pago" value={linkPagoUrl} />}
          {(cbuCobro || aliasCobro) && (
            <p className="text-muted text-note">
              Antes de transferir, tu banco te muestra el titular de la cuenta. Si no lo reconocés, consultá a{' '}
              {empresaNombre}.
            </p>
          )}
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
            {/* Show which website takes the payment before the user opens it. */}
            <p className="text-muted text-note print:hidden">Se abre en {new URL(paymentUrl).host}</p>
            <PrintOnly text={`Pago online: ${paymentUrl}`} />
          </div>
        )}
      </div>
    </TitledCard>
  )
}
