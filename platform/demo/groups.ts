/*
 * Lists the groups of the demo, with fixed ids that other data refers to. Two of them are
 * suppliers, and the groups they serve point to them through `supplierId`.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { GroupRecord } from '../records.ts'

/** The group of the platform's own staff, which no list shows. */
export const platformGroupId = 1
export const mainGroupId = 12
export const brandedGroupId = 77

/**
 * 502 is the last agreement in contract.ts, the one in force. If a newer one is added there, this
 * id has to follow for the groups to count as having accepted it.
 */
const accepted = { acceptedContractId: 502 }
/**
 * What the customers of a supplier have in common: the agreement, the supplier and maintenance as
 * their only module. Values written after the spread win, as `active: false` does for group 34.
 */
const servedBy = (supplierId: number): Partial<GroupRecord> => ({ ...accepted, supplierId, modules: ['MNT'] })

export const groups: Partial<GroupRecord>[] = [
  { id: platformGroupId, name: 'Vorkanta', ...accepted },
  {
    id: mainGroupId, name: 'Meccanica Valdorsa', vatNumber: '09900120012', serviceSupplier: true, internalMaintenanceService: true,
    sdkAccountActive: true, modules: ['DCTX', 'MNT', 'PRD', 'TEL', 'RCT', 'WRH'], schedulingRoles: [userTypes.MNT_MANAGER, userTypes.MNT_MAINTENANCE_ASSISTANCE], ...accepted,
  },
  { id: 31, name: 'Caseificio Pian di Rovo', vatNumber: '09900310013', ...servedBy(mainGroupId) },
  { id: 32, name: 'Cartiera Lunamonte', vatNumber: '09900320012', ...servedBy(mainGroupId) },
  { id: 33, name: 'Vetreria Sassobruno', vatNumber: '09900330011', ...servedBy(mainGroupId) },
  { id: 34, name: 'Tessitura Albaspina', vatNumber: '09900340010', ...servedBy(mainGroupId), active: false },
  // This group has accepted only the first version of the usage agreement.
  {
    id: 41, name: 'Fonderie Arcoverde', vatNumber: '09900410011', internalMaintenanceService: true,
    modules: ['MNT', 'PRD', 'DCTX'], acceptedContractId: 501,
  },
  { id: 42, name: 'Imballaggi Torrechiara', vatNumber: '09900420010', modules: ['WRH', 'PRD'], ...accepted },
  { id: 43, name: 'Stampi Rivalunga', vatNumber: '09900430019', modules: ['DCTX'], active: false, ...accepted },
  {
    id: brandedGroupId, name: 'Dalvorne', vatNumber: '09900770016', serviceSupplier: true, internalMaintenanceService: true,
    modules: ['DCTX', 'MNT', 'PRD', 'TEL'], ...accepted,
  },
  { id: 78, name: 'Penlowe', vatNumber: '09900780015', ...servedBy(brandedGroupId) },
  { id: 79, name: 'Harrowmere', vatNumber: '09900790014', ...servedBy(brandedGroupId) },
]
