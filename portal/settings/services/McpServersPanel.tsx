// A panel for administrators. It is in Spanish in every language.
import { useQuery } from '@tanstack/react-query'
import type { FormEvent } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { CodeIcon, ConnectionIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../parts/PaneRows.tsx'
import { RowButton } from '../parts/RowButton.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'

type Props = { action: ReturnType<typeof useAction> }

const refresh = ['mcp', 'plugins'] as const
const BLANK = { nombre: '', url: '', token: '' }
const SMALL_STATE_PROPS = { loading: <LoadingText>Cargando…</LoadingText>, className: SMALL_STATE }
const MAX_NAMED_TOOLS = 6

function formatTestResult({ servidor, herramientas }: Awaited<ReturnType<typeof apiClient.testMcpServer>>) {
  const names = herramientas.slice(0, MAX_NAMED_TOOLS).map(({ nombre }) => nombre)
  return `${servidor}: ${herramientas.length} herramienta(s) disponibles${names.length ? ` (${names.join(', ')})` : ''}.`
}

function NewServerForm({ action }: Props) {
  const { values: typed, field, reset } = useDraft(BLANK, { name: 'mcp' })

  function add(event: FormEvent) {
    event.preventDefault()
    const send = () => apiClient.saveMcpServer({ ...typed, token: typed.token || undefined }).then(reset)
    void action.run(send, {
      refresh,
      notice: 'Servidor agregado. Sus herramientas ya están disponibles para el asistente.',
    })
  }

  return (
    <form
      onSubmit={add}
      autoComplete="off"
      className="grid @2xl:grid-cols-[1fr_1fr_1fr_auto] grid-cols-1 items-start gap-2"
    >
      <Field label="Nombre del servidor" labelClassName="sr-only">
        <TextInput {...field('nombre')} required placeholder="Nombre (ERP, CRM…)" />
      </Field>
      <Field label="Dirección del servidor" labelClassName="sr-only">
        <TextInput {...field('url')} required type="url" placeholder="https://…" />
      </Field>
      <SecretInput {...field('token')} aria-label="Token opcional" placeholder="Token (opcional)" />
      <Button type="submit" aria-disabled={action.busy}>
        Agregar
      </Button>
    </form>
  )
}

function ToolServers({ action }: Props) {
  const servers = useQuery({ queryKey: ['mcp'], queryFn: () => apiClient.mcpServers() })
  const test = (id: string) => action.run(() => apiClient.testMcpServer(id), { notice: formatTestResult })
  const remove = (id: string) =>
    action.run(() => apiClient.deleteMcpServer(id), { refresh, notice: 'Servidor eliminado.' })
  return (
    <PaneCard
      mark={<ConnectionIcon />}
      title="Herramientas externas (MCP)"
      description="Servidores que suman herramientas al asistente. Se guardan cifrados y usan el permiso de conexiones."
    >
      <ScreenState
        query={servers}
        {...SMALL_STATE_PROPS}
        empty="No hay servidores MCP conectados."
        isEmpty={({ servidores }) => !servidores.length}
      >
        {({ servidores }) => (
          <PaneRows>
            {servidores.map(({ id, nombre, url, tiene_token }) => (
              <PaneRow key={id} title={nombre} detail={url}>
                <Pill tone={tiene_token ? 'ok' : 'neutral'}>{tiene_token ? 'Con token' : 'Sin token'}</Pill>
                <RowButton aria-disabled={action.busy} onClick={() => test(id)}>
                  Probar
                </RowButton>
                <RowButton danger aria-disabled={action.busy} onClick={() => remove(id)}>
                  Quitar
                </RowButton>
              </PaneRow>
            ))}
          </PaneRows>
        )}
      </ScreenState>
      <NewServerForm action={action} />
    </PaneCard>
  )
}

function Plugins({ action }: Props) {
  const plugins = useQuery({ queryKey: ['plugins'], queryFn: () => apiClient.plugins() })
  const reload = () => action.run(apiClient.reloadPlugins, { refresh, notice: 'Plugins recargados.' })
  return (
    <PaneCard
      mark={<CodeIcon />}
      title="Plugins del servidor"
      description="Herramientas locales que el equipo coloca en el servidor. Se pueden recargar sin reiniciar."
    >
      <ScreenState
        query={plugins}
        {...SMALL_STATE_PROPS}
        empty="Los plugins están apagados en este servidor."
        isEmpty={({ habilitados }) => !habilitados}
      >
        {({ cargados }) => (
          <>
            <PaneRows>
              {cargados.map(({ plugin, herramientas }) => (
                <PaneRow key={plugin} title={plugin}>
                  <span className="text-muted text-note">{herramientas} herramienta(s)</span>
                </PaneRow>
              ))}
            </PaneRows>
            {!cargados.length && (
              <p className="text-compact text-muted">No hay plugins cargados en la carpeta del servidor.</p>
            )}
            <ActionButton aria-disabled={action.busy} onClick={reload} className="self-start">
              Recargar plugins
            </ActionButton>
          </>
        )}
      </ScreenState>
    </PaneCard>
  )
}

export function McpServersPanel() {
  const action = useAction()
  return (
    <div lang="es" className="flex flex-col gap-4">
      <ToolServers action={action} />
      <Plugins action={action} />
      <StickyMessage>
        <ActionLine {...action} />
      </StickyMessage>
    </div>
  )
}
