import type { Ref } from 'vue'
import type { SensorHub } from './records'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'
import * as associateSensorItemModal from './associateSensorItemModal'
import { deleteHubById } from './HubsService'
import { edit } from './sensorHubModal'

/** Actions for the platform's staff. */
export const staffActions = (hub: Ref<SensorHub>, events: { changed?: () => void; deleted: () => void }) => [
  {
    label: 'edit_hub',
    icon: 'fa-pencil',
    async run() {
      const saved = await edit(hub.value)
      if (!saved) return
      hub.value = saved
      events.changed?.()
    },
  },
  {
    label: 'delete_hub',
    icon: 'fa-trash',
    async run() {
      if (await confirm(t('delete_hub_question'), () => deleteHubById(hub.value.id))) events.deleted()
    },
  },
]

/** Lets the administrator of the group assign the sensors to items. */
export async function sensorsManagement(hub: SensorHub): Promise<SensorHub> {
  const saved = await associateSensorItemModal.open(hub)
  return saved ? { ...hub, sensors: saved.results } : hub
}
