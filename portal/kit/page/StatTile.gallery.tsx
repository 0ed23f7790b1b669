/*
 * Samples of `StatTile` and `PercentChangeChip`, including long, missing and loading values.
 */
import { CheckIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { LONG_NAME } from '../samples.fixture.ts'
import { PercentChangeChip } from './PercentChangeChip.tsx'
import { StatTile } from './StatTile.tsx'

/**
 * The 22 characters of the longest amount reduce its `--fit` from 11cqi to about 8.2cqi.
 * `undefined` shows a pulsing block, `null` the `MISSING` text.
 */
export const KeyFigures = () => (
  <div className="grid @3xl:grid-cols-4 grid-cols-2 gap-3.5">
    <StatTile label="Facturado · ARS" value="$ 62.418.930,25" detail="Total emitido" icon={WalletIcon} />
    <StatTile label="Cobrado" value="$ 43.776.630,25" detail="70 % del total" tone="green" icon={CheckIcon} />
    <StatTile label="Vencidas" value={12} tone="red" />
    <StatTile label={LONG_NAME} value="$ 9.999.999.999.999,99" tone="amber" />
    <StatTile label="Todavía sin respuesta" value={undefined} />
    <StatTile label="Sin poder leerse" value={null} />
  </div>
)

/**
 * The last chip is a rise that counts as bad news.
 */
export const PercentChanges = () => (
  <div className="flex gap-2">
    {[0.0512, -0.25, 0, null].map((change) => (
      <PercentChangeChip key={change} v={change} />
    ))}
    <PercentChangeChip v={0.3} upIsGood={false} />
  </div>
)
