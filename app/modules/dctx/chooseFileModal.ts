import type { DocumentFile } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

export const open = (files: readonly DocumentFile[]) => openDialog(() => import('./shared/ChooseFileDialog.vue'), { files })
