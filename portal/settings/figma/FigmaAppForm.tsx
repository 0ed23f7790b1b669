// A form for global administrators. It is in Spanish in every language.
import { useQuery } from '@tanstack/react-query'
import type { FormEvent } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { FigmaAppSettings } from '#core/api/system.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'

function AppCredentialsForm({ app }: { app: FigmaAppSettings }) {
  const action = useAction()
  const { field, mergeWithNewest, restart } = useDraft({ clientId: app.clientId, clientSecret: '' }, { name: 'figma' })

  function save(event: FormEvent) {
    event.preventDefault()
    async function send() {
      const read = async () => ({ clientId: (await apiClient.figmaApp()).clientId, clientSecret: '' })
      await apiClient.saveFigmaApp(
        await mergeWithNewest(read, ({ clientId, clientSecret }) => ({
          clientId,
          clientSecret: clientSecret || undefined,
        })),
      )
      restart({ clientSecret: '' })
    }
    void action.run(send, { refresh: ['figma-app', 'figma'], notice: 'Configuración guardada.' })
  }

  return (
    <form onSubmit={save} autoComplete="off" className="flex flex-col gap-3">
      <Field label="Identificador de la aplicación" required>
        <TextInput {...field('clientId')} spellCheck={false} />
      </Field>
      <Field label="Secreto de la aplicación" required={!app.hasSecret}>
        <SecretInput
          {...field('clientSecret')}
          placeholder={app.hasSecret ? 'Guardado; completá solo para cambiarlo' : undefined}
        />
      </Field>
      <Field label="Dirección de regreso" hint={`Permisos en Figma: ${app.scopes}`}>
        <TextInput value={app.callback} readOnly />
      </Field>
      <ActionLine {...action} />
      <Button type="submit" aria-disabled={action.busy} className="self-start">
        Guardar configuración
      </Button>
    </form>
  )
}

export function FigmaAppForm() {
  const settings = useQuery({ queryKey: ['figma-app'], queryFn: () => apiClient.figmaApp() })
  return (
    <div lang="es" className="flex flex-col gap-3 border-line border-t pt-4">
      <p className="text-muted text-note">
        Registrá la aplicación de BRIVOK en Figma. Para usuarios de otras empresas debe estar publicada y aprobada por
        Figma.{' '}
        <a
          href="https://www.figma.com/developers/apps"
          target="_blank"
          rel="noreferrer"
          className="text-accent underline"
        >
          Administrar aplicación en Figma
        </a>
      </p>
      <ScreenState query={settings} loading={<LoadingText>Cargando…</LoadingText>} className={SMALL_STATE}>
        {(app) => <AppCredentialsForm app={app} />}
      </ScreenState>
    </div>
  )
}
