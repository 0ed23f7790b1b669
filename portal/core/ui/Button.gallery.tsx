import { PlusIcon, SettingsIcon } from '#locale/brivokUiIcons.ts'
import { ActionButton, Button, IconButton } from './Button.tsx'
import { TooltipHint } from './TooltipHint.tsx'

const ROW = 'flex flex-wrap items-center gap-2'

export const OfForms = () => (
  <div className={ROW}>
    {(['dark', 'outline', 'ghost', 'danger'] as const).map((variant) => (
      <Button key={variant} variant={variant}>
        <PlusIcon /> {variant}
      </Button>
    ))}
    <Button variant="dark" disabled>
      Guardando…
    </Button>
  </div>
)

export const OfToolbars = () => (
  <div className={ROW}>
    {(['dark', 'outline', 'secondary', 'ghost', 'danger'] as const).map((variant) => (
      <ActionButton key={variant} variant={variant}>
        {variant}
      </ActionButton>
    ))}
    <ActionButton size="sm">sm</ActionButton>
    <ActionButton disabled>disabled</ActionButton>
  </div>
)

export const IconWithAHint = () => (
  <TooltipHint label="Configuración">
    <IconButton label="Configuración">
      <SettingsIcon />
    </IconButton>
  </TooltipHint>
)
