import type { AccountRow, AccountsPayload } from '#core/api/treasuryRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatCompact, formatMoney } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { bankAccountTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'

const ACCOUNT_STATES = {
  al_dia: 'ok',
  atrasada: 'warn',
  clave: 'bad',
  verificacion: 'warn',
  falla: 'warn',
  por_archivo: 'neutral',
  inactiva: 'neutral',
} satisfies Record<string, PillTone>

const isKnownAccountState = (state: string): state is keyof typeof ACCOUNT_STATES =>
  Object.hasOwn(ACCOUNT_STATES, state)

function AccountItem({ account }: { account: AccountRow }) {
  const t = useTexts(bankAccountTexts)
  const { banco, estado, saldo, saldo_fecha, ingresos_mes, egresos_mes, ultimo_movimiento } = account
  const isIdle = estado === 'inactiva'
  return (
    <li
      className={classNames(
        'grid @xl:grid-cols-[1.4fr_1fr_1.2fr] grid-cols-1 gap-x-4 gap-y-2 py-3 text-caption text-muted *:min-w-0 first:pt-0',
        isIdle && 'opacity-60',
      )}
    >
      <div className="flex items-center gap-2.5 self-start">
        <PlatformBadge platform={account.plataforma} size={24} fallback={platformInitials(banco)} />
        <div className="min-w-0 *:truncate">
          <p title={banco} className="font-semibold text-body text-ink">
            {banco}
          </p>
          <p title={account.cuenta}>{account.cuenta}</p>
        </div>
      </div>
      <div className="@xl:text-right">
        <p className={classNames('figures text-heading', saldo != null && 'text-ink')}>
          {formatMoney(saldo, account.moneda)}
        </p>
        <p>{saldo != null && saldo_fecha ? `${t('cta.saldo_al')} ${formatDate(saldo_fecha)}` : t('cta.sin_saldo')}</p>
        {!isIdle && (ingresos_mes > 0 || egresos_mes > 0) && (
          <p className="@xl:flex justify-end @xl:whitespace-nowrap">{`${t('cta.este_mes')}: ${t('cta.entro')} ${formatCompact(ingresos_mes)} · ${t('cta.salio')} ${formatCompact(egresos_mes)}`}</p>
        )}
      </div>
      <div className="wrap-anywhere @xl:text-right">
        <Pill tone={isKnownAccountState(estado) ? ACCOUNT_STATES[estado] : 'neutral'} className="mb-1">
          {isKnownAccountState(estado) ? t(`cta.${estado}`) : estado}
        </Pill>
        <p>{account.estado_texto}</p>
        {ultimo_movimiento && estado !== 'al_dia' && estado !== 'por_archivo' && (
          <p>{`${t('cta.ultimo')}: ${formatDate(ultimo_movimiento)}`}</p>
        )}
      </div>
    </li>
  )
}

export function AccountsWidget({ d: payload }: { d: AccountsPayload }) {
  const t = useTexts(bankAccountTexts)
  if (!payload.cuentas?.length) return <EmptyState className="h-full">{t('cta.vacio')}</EmptyState>
  const totals = payload.total_por_moneda?.filter(({ cuentas }) => cuentas > 0) ?? []
  return (
    <div className="@container">
      <ul className="divide-y divide-line">
        {payload.cuentas.map((account) => (
          <AccountItem key={`${account.plataforma}|${account.cuenta}`} account={account} />
        ))}
      </ul>
      {totals.length > 0 && (
        <div className="flex flex-wrap items-baseline justify-end gap-x-5 gap-y-1 border-line border-t pt-3 text-note">
          <p className="mr-auto text-muted">{t('cta.total')}</p>
          {totals.map(({ moneda, saldo, incompleto }) => (
            <p key={moneda} className="text-right">
              <b className="figures text-card">{formatMoney(saldo, moneda)}</b>{' '}
              {incompleto && <span className="whitespace-nowrap text-warn">{t('cta.incompleto')}</span>}
            </p>
          ))}
        </div>
      )}
    </div>
  )
}
