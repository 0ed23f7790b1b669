import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { SettingsIcon } from '#locale/brivokUiIcons.ts'
import { ListSearch } from '../shared/analytics/controls/ListSearch.tsx'
import { FormToggle } from '../shared/forms/FormPanel.tsx'
import { RefreshButton } from '../shared/page/RefreshButton.tsx'
import type { OpenTabAndForm } from '../shared/page/useOpenTabAndForm.ts'
import type { Catalogue } from './catalogue/useCatalogue.ts'

const FORM_LABELS = { movimientos: 'Registrar movimiento', depositos: 'Nuevo depósito', tiendas: 'Conectar tienda' }

export type StockTab = 'catalogo' | 'valorizacion' | keyof typeof FORM_LABELS
export type StockForm = 'new' | 'tools' | keyof typeof FORM_LABELS

type Props = {
  view: OpenTabAndForm<StockTab, StockForm>
  catalogue: Catalogue
  editable: boolean
  refreshing: boolean
  onRefresh: () => unknown
}

function CatalogueControls({ view, catalogue, editable }: Props) {
  const tools = view.form('tools')
  const toolsButton = useFocusAfterViewChange<HTMLButtonElement>(tools.open)
  return (
    <>
      <ListSearch
        label="Buscar productos"
        placeholder="SKU, barras o nombre…"
        value={catalogue.search}
        onChange={catalogue.setSearch}
        className="w-52 grow"
      />
      <ActionButton
        aria-pressed={catalogue.onlyLowStock}
        onClick={catalogue.toggleLowStock}
        className="aria-pressed:border-warn/40 aria-pressed:bg-warn-soft! aria-pressed:text-warn"
      >
        Bajo mínimo
      </ActionButton>
      {editable && (
        <>
          <ActionButton
            ref={toolsButton}
            variant={tools.open ? 'secondary' : 'outline'}
            aria-expanded={tools.open}
            onClick={tools.toggle}
          >
            <SettingsIcon />
            Ajuste / CSV
          </ActionButton>
          <FormToggle form={view.form('new')} isSecondary={tools.open}>
            Nuevo producto
          </FormToggle>
        </>
      )}
    </>
  )
}

export function StockToolbar(props: Props) {
  const { view, editable, refreshing, onRefresh } = props
  const { tab } = view
  if (tab === 'catalogo') return <CatalogueControls {...props} />
  return (
    <>
      <RefreshButton label="Actualizar stock" refreshing={refreshing} onClick={onRefresh} />
      {editable && tab !== 'valorizacion' && (
        <FormToggle key={tab} form={view.form(tab)}>
          {FORM_LABELS[tab]}
        </FormToggle>
      )}
    </>
  )
}
