import { centsToMoney } from '../shared/figures.ts'

export const MonthlyPrice = ({ cents, currency }: { cents: number; currency: string }) => (
  <span className="figures whitespace-nowrap font-semibold">
    {centsToMoney(cents, currency)} <span className="font-medium text-muted text-note">/ mes</span>
  </span>
)
