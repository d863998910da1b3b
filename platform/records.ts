import type { Id } from '../app/core/ids.ts'
import { collection } from './core/collection.ts'
import { createActivities } from './demo/activities.ts'
import { createApplets } from './demo/applets.ts'
import { createBeacons } from './demo/beacons.ts'
import { createDocuments } from './demo/documents.ts'
import { createFiles } from './demo/files.ts'
import { createHubs } from './demo/hubs.ts'
import { bookMaterials } from './demo/materials.ts'
import { createOrders } from './demo/orders.ts'
import { createOrderTemplates } from './demo/orderTemplates.ts'
import { createOrganisation } from './demo/organisation.ts'
import { createPlant } from './demo/plant.ts'
import { createProductions } from './demo/productions.ts'
import { createContacts } from './demo/contacts.ts'
import { createRequests } from './demo/requests.ts'
import { createSettings } from './demo/settings.ts'
import { createSkus } from './demo/skus.ts'
import { createStatistics } from './demo/statistics.ts'
import { createTelemetry } from './demo/telemetry.ts'
import { createTemplates } from './demo/templates.ts'
import { createWarehouse } from './demo/warehouse.ts'
import type { NoticeRecord } from './records/notices.ts'
import type { DeviceRecord, TicketRecord } from './records/organisation.ts'

export type * from './records/activities.ts'
export type * from './records/beacons.ts'
export type * from './records/chats.ts'
export type * from './records/documents.ts'
export type * from './records/files.ts'
export type * from './records/hubs.ts'
export type * from './records/items.ts'
export type * from './records/notices.ts'
export type * from './records/orders.ts'
export type * from './records/organisation.ts'
export type * from './records/production.ts'
export type * from './records/contacts.ts'
export type * from './records/requests.ts'
export type * from './records/rules.ts'
export type * from './records/settings.ts'
export type * from './records/skus.ts'
export type * from './records/statistics.ts'
export type * from './records/telemetry.ts'
export type * from './records/warehouse.ts'

/** A record as it is sent to the program in JSON, with plain strings or numbers as ids. */
export type Sent<Value> =
  Value extends Id<string>
    ? string | number
    : Value extends readonly (infer Entry)[]
      ? Sent<Entry>[]
      : Value extends object
        ? { [Key in keyof Value]: Sent<Value[Key]> }
        : Value

/** All data of the platform, held in memory: `records/` has its types, `demo/` makes the data that it starts with. */
export function createRecords() {
  const organisation = createOrganisation()
  const registry = createContacts(organisation)
  const settings = createSettings(organisation)
  const plant = createPlant(organisation, settings)
  const files = createFiles(organisation, registry)
  const warehouse = createWarehouse({ ...plant, ...registry, ...files })
  const templates = createTemplates({ ...plant, ...settings })
  const skus = createSkus({ ...plant, ...files, ...warehouse, ...templates })
  const requests = createRequests(organisation, plant)
  const productions = createProductions({ ...organisation, ...plant, ...settings, ...requests, ...skus, ...templates })
  bookMaterials({ ...productions, ...skus, ...warehouse })
  const orderTemplates = createOrderTemplates({ ...plant, ...settings, ...templates })
  const orders = createOrders({
    ...organisation,
    ...plant,
    ...settings,
    ...requests,
    ...skus,
    ...templates,
    ...productions,
    ...orderTemplates,
  })
  const telemetry = createTelemetry({ ...organisation, ...plant, ...files })
  return {
    ...organisation,
    ...plant,
    ...createActivities(organisation, plant, requests),
    ...createApplets({ ...organisation, ...plant, ...requests, ...telemetry }),
    ...createBeacons(plant),
    ...createHubs(plant),
    ...createDocuments({ ...organisation, ...plant, ...files, ...skus, ...productions, ...orderTemplates, ...orders }),
    ...createStatistics(plant),
    ...registry,
    ...requests,
    ...files,
    ...settings,
    ...skus,
    ...telemetry,
    ...templates,
    ...productions,
    ...orderTemplates,
    ...orders,
    ...warehouse,
    devices: collection<DeviceRecord>(1, () => ({ userId: 0, token: '' })),
    tickets: collection<TicketRecord>(1, () => ({ userId: 0, module: '', summary: '', description: '' })),
    notices: collection<NoticeRecord>(500_001, () => ({ userId: 0, code: '', info: {}, roles: [], read: false, lastUpdateTimestamp: 0 })),
  }
}
export type Records = ReturnType<typeof createRecords>
