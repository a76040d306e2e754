import { InteractionManager } from 'react-native';

/** Lists draw the rows ahead when the browser is idle, which a busy one isn't for seconds; with a deadline they take a short turn instead. */
InteractionManager.setDeadline(10);
