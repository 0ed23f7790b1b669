import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { Refreshing, ScreenState } from './ScreenState.tsx'

function Customers({ data, error }: { data?: string[]; error?: Error }) {
  return (
    <Card className="max-w-xl p-4">
      <ScreenState
        query={{ data, error, isFetching: false, refetch: () => {} }}
        empty="Todavía no cargaste clientes."
        emptyAction={<ActionButton variant="dark">Nuevo cliente</ActionButton>}
      >
        {(names) => names.join(', ')}
      </ScreenState>
    </Card>
  )
}

export const Loading = () => <Customers />
export const Failed = () => <Customers error={new Error('No se pudo conectar con el servidor.')} />
export const Empty = () => <Customers data={[]} />
export const StaleData = () => (
  <Refreshing active>
    <Customers data={['Corralón Belgrano', 'Gráfica Rivadavia']} />
  </Refreshing>
)
