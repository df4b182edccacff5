import { type ConnectionStatus, Network } from '@capacitor/network'

/**
 * Tells the kind of network, now and whenever it changes; "none" without one. Whether it leads to the internet doesn't
 * matter: a firm's backend may stand in its own house.
 */
export async function followNetwork(tell: (type: string) => void) {
  const told = ({ connectionType }: ConnectionStatus) => tell(connectionType)
  look = async () => told(await Network.getStatus())
  await Network.addListener('networkStatusChange', told)
  await look()
}

let look = async () => {}
/** A phone that goes from one network to another may tell the end of the first one last. */
export const lookForNetwork = () => look()
