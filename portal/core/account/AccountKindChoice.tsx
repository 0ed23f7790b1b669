import type { AccountKind } from '../api/accountRecords.ts'
import type { SignupTexts } from './signupTexts.ts'

const KINDS = [
  ['personal', 'paraMi'],
  ['empresa', 'paraEmpresa'],
] as const

type Props = { texts: SignupTexts; chosen: AccountKind; onChoose: (kind: AccountKind) => void }

export function AccountKindChoice({ texts, chosen, onChoose }: Props) {
  return (
    <div role="radiogroup" aria-label={texts.cuentaTipo} className="grid grid-cols-2 gap-1 rounded-full bg-soft p-1">
      {KINDS.map(([kind, label]) => (
        <label
          key={kind}
          className="relative grid h-10 place-items-center rounded-full font-semibold text-muted transition-colors not-has-checked:hover:text-ink has-checked:bg-accent has-checked:text-accent-foreground"
        >
          <input
            type="radio"
            name="cuenta"
            value={kind}
            checked={kind === chosen}
            onChange={() => onChoose(kind)}
            className="absolute inset-0 size-full cursor-pointer appearance-none rounded-full"
          />
          {texts[label]}
        </label>
      ))}
    </div>
  )
}
