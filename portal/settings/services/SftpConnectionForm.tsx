import { queryOptions, useQuery } from '@tanstack/react-query'
import type { FormEvent } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { CancelledByUser } from '#core/api/write.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { ChevronDownIcon, FolderIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { serviceTexts } from '#locale/texts/services.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneHeading } from '../parts/PaneCard.tsx'
import { PaneRow, PaneRows } from '../parts/PaneRows.tsx'
import { SMALL_STATE } from '../parts/smallStates.tsx'

const BLANK = { nombre: '', host: '', puerto: '22', usuario: '', clave: '', llave: '', carpeta: '/', huella: '' }
type FieldName = keyof typeof BLANK

const sftpServersQuery = queryOptions({ queryKey: ['sftp'], queryFn: () => apiClient.sftpConnections() })

function SavedSftpServers() {
  const servers = useQuery(sftpServersQuery)
  return (
    <ScreenState query={servers} loading={null} className={SMALL_STATE}>
      {(list) => (
        <PaneRows className="rounded-control bg-soft p-3">
          {list.map(({ nombre, host }) => (
            <PaneRow key={`${nombre} ${host}`} title={nombre} detail={host} />
          ))}
        </PaneRows>
      )}
    </ScreenState>
  )
}

/**
 * `collapsed` shows only the heading. Use it during a search, where the open form would push some of the results out of
 * view.
 */
export function SftpConnectionForm({ collapsed = false }: { collapsed?: boolean }) {
  const t = useTexts(commonTexts, connectionTexts, serviceTexts)
  const action = useAction()
  const { values: typed, field, reset } = useDraft(BLANK, { name: 'sftp' })
  const isFilled = (key: FieldName) => typed[key].trim() !== ''
  const complete =
    isFilled('nombre') &&
    isFilled('host') &&
    isFilled('usuario') &&
    isFilled('huella') &&
    (isFilled('clave') || isFilled('llave'))

  /**
   * Asks for confirmation if this save replaces a server with the same name. Fetches the newest list, because a
   * colleague may have added that server.
   */
  async function confirmReplacement(nombre: string) {
    const earlier = (await apiClient.sftpConnections()).find((server) => server.nombre.trim() === nombre)
    const dialog = { title: nombre, message: t('sftp.replaces', earlier), confirm: t('conn.save') }
    if (earlier && !(await confirmDialog(dialog))) throw new CancelledByUser()
  }

  async function save(event: FormEvent) {
    event.preventDefault()
    if (!complete || action.busy) return
    const server = {
      ...typed,
      puerto: Number(typed.puerto) || 22,
      clave: typed.clave || undefined,
      llave: typed.llave || undefined,
      carpeta: typed.carpeta || '/',
    }
    async function send() {
      await confirmReplacement(typed.nombre.trim())
      await apiClient.saveSftpConnection(server)
      reset()
    }
    await action.run(send, { refresh: ['sftp'] })
  }

  return (
    <details open={!collapsed} className="group rounded-card border border-line">
      <summary className="cursor-pointer list-none rounded-card p-4.5">
        <PaneHeading
          mark={<FolderIcon />}
          title={t('sftp.title')}
          description={t('sftp.intro')}
          aside={<ChevronDownIcon className="mt-3 size-4 shrink-0 text-muted group-open:rotate-180" />}
        />
      </summary>
      <form onSubmit={save} autoComplete="off" className="flex flex-col gap-4 px-4.5 pb-4.5">
        <SavedSftpServers />
        <div className="grid @lg:grid-cols-2 grid-cols-1 gap-x-4 gap-y-3">
          <Field label={t('sftp.name')} required>
            <TextInput {...field('nombre')} />
          </Field>
          <Field label={t('sftp.host')} required>
            <TextInput {...field('host')} placeholder="sftp.ejemplo.com" spellCheck={false} />
          </Field>
          <Field label={t('sftp.port')}>
            <TextInput {...field('puerto')} inputMode="numeric" />
          </Field>
          <Field label={t('sftp.user')} required>
            <TextInput {...field('usuario')} spellCheck={false} />
          </Field>
          <Field label={t('sftp.password')}>
            <SecretInput {...field('clave')} />
          </Field>
          <Field label={t('sftp.key')}>
            <SecretInput {...field('llave')} multiline placeholder="-----BEGIN OPENSSH PRIVATE KEY-----" />
          </Field>
          <Field label={t('sftp.folder')}>
            <TextInput {...field('carpeta')} spellCheck={false} />
          </Field>
          <Field label={t('sftp.fingerprint')} required>
            <TextInput
              {...field('huella')}
              placeholder="SHA256:…"
              spellCheck={false}
              className="font-mono text-compact"
            />
          </Field>
        </div>
        <ActionLine error={action.error} />
        <Button type="submit" variant="dark" aria-disabled={!complete || action.busy} className="self-start">
          {t(action.busy ? 'c.guardando' : 'conn.save')}
        </Button>
      </form>
    </details>
  )
}
