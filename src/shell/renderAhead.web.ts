import { InteractionManager } from 'react-native';

/**
 * Lists draw the rows ahead when the browser is idle, which a busy one isn't for seconds; with a deadline they take a short turn instead.
 * Set before the first animation: everything waits for an idle moment that was asked for earlier.
 */
InteractionManager.setDeadline(10);
