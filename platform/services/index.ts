import type { Service } from '../server.ts'
import { auth } from './auth.ts'
import { beacons } from './beacons.ts'
import { contacts } from './contacts.ts'
import { enums } from './enums.ts'
import { files } from './files.ts'
import { groups } from './groups.ts'
import { help } from './help.ts'
import { images } from './images.ts'
import { items } from './items.ts'
import { management } from './management.ts'
import { moduleSettings } from './moduleSettings.ts'
import { notifications } from './notifications.ts'
import { productionOrders } from './productionOrders.ts'
import { skus } from './skus.ts'
import { userItems } from './userItems.ts'
import { users } from './users.ts'

/** A new service is a file of its rules and a line here. */
export const services: Service[] = [
  auth, beacons, contacts, enums, files, groups, help, images, items, management, moduleSettings, notifications, productionOrders, skus, userItems, users,
]
